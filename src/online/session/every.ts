/** A repeating timer on step time. Its real period is a whole number of frames. */
export class Every {
  private passed = 0;

  constructor(private readonly seconds: number) {}

  passes(dt: number): boolean {
    this.passed += dt;
    if (this.passed < this.seconds) return false;
    this.passed = 0;
    return true;
  }
}
