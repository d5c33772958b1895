// A crossing: cars have green until somebody wants to walk.
module crossing (
    input            clk,
    input            request,
    output reg [2:0] light, // red, yellow, green
    output reg       walk
);
    reg [3:0] count = 0;

    initial begin
        light = 3'b001;
        walk = 0;
    end

    always @(posedge clk) begin
        count <= count + 1;
        if (count == 0) begin
            case (light)
                3'b001:  if (request) light <= 3'b010;
                3'b010:  light <= 3'b100;
                3'b100:  light <= walk ? 3'b001 : 3'b100;
                default: light <= 3'b001;
            endcase
            walk <= light == 3'b100 && !walk;
        end
    end
endmodule
