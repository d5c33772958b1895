// Simulates the crossing. In this folder:
//     iverilog -o /tmp/crossing crossing_tb.v crossing.v && vvp /tmp/crossing
module crossing_tb;
    reg clk = 0, request = 0;
    wire [2:0] light;
    wire walk;
    crossing crossing (clk, request, light, walk);

    // A clock cycle in each unit of time, so that the dump can do without the clock.
    always #1 begin clk = 1; #0 clk = 0; end

    integer seed = 1;
    initial begin
        $dumpfile("crossing.sim.vcd");
        $dumpvars(0, request, light, walk);
        forever begin
            #(90 + $urandom(seed) % 300) request <= 1;
            @(light) request <= 0;
            wait (light == 3'b001);
        end
    end
    initial #10000 $finish;
endmodule
