import { Problem } from './problem'

/** Deeper requests are no honest ones, and the database would run out of stack. */
const deepest = 30

/** Reads a text from left to right; what does not fit ends in an answer that names the place. */
export class Reader {
  readonly text: string
  place = 0
  private depth = 0

  constructor(text: string) {
    this.text = text
  }

  get isAtEnd(): boolean {
    return this.place >= this.text.length
  }

  sees(part: string): boolean {
    return this.text.startsWith(part, this.place)
  }

  /** Steps over `part` if it comes next. */
  skip(part: string): boolean {
    if (!this.sees(part)) return false
    this.place += part.length
    return true
  }

  expect(part: string): void {
    if (!this.skip(part)) this.fail(`"${part}"`)
  }

  /** Takes what a sticky expression matches here; undefined when it does not. */
  match(expression: RegExp): string | undefined {
    expression.lastIndex = this.place
    const found = expression.exec(this.text)?.[0]
    this.place += found?.length ?? 0
    return found
  }

  /** A text in double quotes, where a backslash keeps the next character. */
  quoted(): string | undefined {
    return this.match(/"(?:[^"\\]|\\.)*"/sy)
      ?.slice(1, -1)
      .replace(/\\(.)/gs, '$1')
  }

  /** The name of a column, table or link. */
  name(): string {
    const name = this.quoted() ?? this.match(/(?:[\p{L}\p{N}_$@ ]|-(?!>))+/uy)?.trim()
    return name || this.fail('a name')
  }

  /** `one` for each part between commas up to the closing bracket. */
  list<T>(one: () => T): T[] {
    this.expect('(')
    if (++this.depth > deepest) throw new Problem(400, 'PGRST100', 'The request is nested too deeply')
    const found: T[] = []
    if (!this.skip(')')) {
      do found.push(one())
      while (this.skip(','))
      this.expect(')')
    }
    this.depth--
    return found
  }

  end(): void {
    if (!this.isAtEnd) this.fail('the end')
  }

  fail(expected: string): never {
    const found = this.isAtEnd ? 'the end' : `"${this.text.slice(this.place, this.place + 1)}"`
    const read = this.text.slice(Math.max(0, this.place - 40), this.place)
    throw new Problem(400, 'PGRST100', `failed to parse after "${read}"`, {
      details: `unexpected ${found}, expecting ${expected}`,
    })
  }
}
