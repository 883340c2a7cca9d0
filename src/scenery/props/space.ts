import { registerProps } from "../kit";

registerProps({ art: {} });
