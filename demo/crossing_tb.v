// Simulates the crossing. In this folder:
//     iverilog -o /tmp/crossing crossing_tb.v crossing.v && vvp /tmp/crossing
module crossing_tb;
    reg clk = 0, request = 0;
    wire [2:0] light;
    wire walk;
    crossing crossing (clk, request, light, walk);

    always #1 clk = !clk;

    integer seed = 1;
    initial begin
        $dumpfile("crossing.sim.vcd");
        $dumpvars(1, crossing);
        repeat (10) begin
            repeat (90 + $urandom(seed) % 300) @(posedge clk);
            request <= 1;
            @(light) request <= 0;
            wait (light == 3'b001);
        end
        // The device begins the dump anew after its end, so that it ends as it began.
        wait (crossing.count == 0) $finish;
    end
endmodule
