import { DIV0, ERR, errorOf, FormulaError, noName, NUM, REF, VALUE } from './errors'
import { findFunction } from './functions/library'
import { type Home, kindAt } from './functions/definition'
import { type Reference, readReference } from './references'
import type { Made } from './resultLook'
import { readTokens, type Token } from './tokens'
import {
  type Argument,
  compare,
  eachOf,
  gapBetween,
  isArea,
  longestText,
  toNumber,
  toWords,
  type Value,
} from './values'

/** A cell, or a range up to a second one, in the sheet that the formula names. Whole rows and columns are "lines". */
export type Source = {
  sheet?: string
  /** Takes the size of this other source. */
  sizedAs?: number
  /** Only its place counts. */
  isPlace?: true
} & ({ first: Reference; last?: Reference } | { lines: string })

/** What a formula reads while it runs. */
export type Frame = Home & {
  /** As a range, also where that is a single cell; or else the one value that the cell of the formula takes from there. */
  read: (source: number, isRange: boolean) => Argument
}
export type Run = (frame: Frame) => Argument

export type Compiled = {
  run: Run
  /** By which its result gets its look. */
  made?: Made
  sources: Source[]
  /** Has to be worked out again with each change. */
  isVolatile: boolean
  /** Calls one of the many rare functions. */
  isRare: boolean
  /** Names a function that has to be fetched first. */
  isWaiting: boolean
  isSubtotal: boolean
}

const isAny = () => true

/** Does with each value of a range what it does with one. */
const each = (first: Argument, second: Argument, work: (one: Value, other: Value) => Value): Argument =>
  isArea(first) || isArea(second)
    ? eachOf([first, second], isAny, ([one, other]) => work(one as Value, other as Value))
    : work(first, second)

const ofNumbers = (work: (one: number, other: number) => Value) => (first: Value, second: Value) => {
  const [one, other] = [toNumber(first), toNumber(second)]
  if (typeof one !== 'number') return one
  if (typeof other !== 'number') return other
  const result = work(one, other)
  return typeof result === 'number' && !Number.isFinite(result) ? NUM : result
}
const ofOrder = (holds: (order: number) => boolean) => (first: Value, second: Value) => {
  if (first instanceof FormulaError) return first
  return second instanceof FormulaError ? second : holds(compare(first, second))
}

const divide = ofNumbers((one, other) => (other === 0 ? DIV0 : one / other))
const subtract = ofNumbers(gapBetween)

const operations: { [sign: string]: (first: Value, second: Value) => Value } = {
  '+': ofNumbers((one, other) => one + other),
  '-': subtract,
  '*': ofNumbers((one, other) => one * other),
  '/': divide,
  '%': ofNumbers((one, other) => (other === 0 ? DIV0 : one % other)),
  '^': ofNumbers((one, other) => one ** other),
  '&': (first, second) => {
    if (first instanceof FormulaError) return first
    if (second instanceof FormulaError) return second
    const text = toWords(first) + toWords(second)
    return text.length > longestText ? VALUE : text
  },
  '=': ofOrder((order) => order === 0),
  '<>': ofOrder((order) => order !== 0),
  '<': ofOrder((order) => order < 0),
  '>': ofOrder((order) => order > 0),
  '<=': ofOrder((order) => order <= 0),
  '>=': ofOrder((order) => order >= 0),
}

/** Loosest first. All of them are worked out from left to right. */
const levels = [['=', '<>', '<=', '>=', '<', '>'], ['&'], ['+', '-'], ['*', '/', '%'], ['^']]

/** Deeper than anybody writes, and never so deep that the page breaks off. */
const deepest = 200

class Parser {
  readonly sources: Source[] = []
  isVolatile = false
  isRare = false
  isWaiting = false
  isSubtotal = false
  private at = 0
  private depth = 0
  /** Within an argument that may be a range. */
  private isInRange = false
  /** Of what is nothing but a cell or a range. */
  private readonly places = new Map<Run, number>()
  /** What LET has given a name to, by that. */
  private names = new Map<string, Run>()
  /** Of what each part is made, but for plain values. */
  readonly made = new Map<Run, Made>()
  private readonly tokens: Token[]

  constructor(formula: string) {
    this.tokens = readTokens(formula).filter(({ kind }) => kind !== 'space')
    if (this.tokens.some(({ kind }) => kind === 'other')) throw ERR
  }

  readAll(): Run {
    const run = this.level(0)
    // A bracket too many harms nothing.
    const rest = this.tokens[this.at]
    if (rest && rest.text !== ')') throw ERR
    return run
  }

  private take(text: string): boolean {
    const isNext = this.tokens[this.at]?.text === text && this.tokens[this.at]?.kind === 'sign'
    if (isNext) this.at++
    return isNext
  }

  private level(place: number): Run {
    const signs = levels[place]
    if (!signs) return this.unary()
    let run = this.level(place + 1)
    for (;;) {
      const sign = this.tokens[this.at]
      const work = sign?.kind === 'sign' && signs.includes(sign.text) && operations[sign.text]
      if (!work) return run
      this.at++
      const [first, second] = [run, this.level(place + 1)]
      run = this.know((frame) => each(first(frame), second(frame), work), sign.text, first, second)
    }
  }

  private know(run: Run, sign: string, ...parts: (Run | undefined)[]): Run {
    this.made.set(run, { sign, parts: parts.map((part) => part && this.made.get(part)) })
    return run
  }

  private unary(): Run {
    if (this.take('+')) return this.unary()
    if (!this.take('-')) return this.shares(this.primary())
    const run = this.unary()
    return this.know((frame) => each(0, run(frame), subtract), '-', undefined, run)
  }

  /** "25%" is a quarter; with something to divide by behind it, the sign asks for what is left over. */
  private shares(run: Run): Run {
    const next = this.tokens[this.at + 1]
    const divides = next && (next.kind !== 'sign' || next.text === '(')
    if (this.tokens[this.at]?.text !== '%' || divides) return run
    this.at++
    return this.shares(this.know((frame) => each(run(frame), 100, divide), 'of a hundred'))
  }

  private primary(): Run {
    const token = this.tokens[this.at]
    // What is missing counts 0.
    if (!token || (token.kind === 'sign' && !/[({]/.test(token.text))) return () => 0
    this.at++
    if (token.text === '{') return this.list()
    if (token.kind === 'sign') return this.bracket(() => this.level(0))
    if (token.kind === 'number') {
      const number = Number(token.text)
      const value = Number.isNaN(number) ? 0 : Number.isFinite(number) ? number : NUM
      return () => value
    }
    if (token.kind === 'string') return this.string(token.text)
    if (token.kind === 'error') return () => errorOf(token.text)
    if (token.kind === 'name') return this.call(token.text.toUpperCase())
    return this.source(token)
  }

  /** Values in rows: "{1,2;3,4}". */
  private list(): Run {
    const rows: Value[][] = [[]]
    do {
      const isNegative = this.take('-')
      const value = this.primary()(nowhere)
      if (isArea(value)) throw ERR
      rows.at(-1)?.push(isNegative ? subtract(0, value) : value)
      if (this.take(';')) rows.push([])
      else if (!this.take(',')) break
    } while (this.tokens[this.at])
    const cols = rows[0]?.length ?? 0
    if (!this.take('}') || rows.some(({ length }) => length !== cols)) throw ERR
    const list = { rows: rows.length, cols, values: rows.flat() }
    return () => list
  }

  private bracket<Part>(read: () => Part): Part {
    if (++this.depth > deepest) throw ERR
    const part = read()
    this.take(')')
    this.depth--
    return part
  }

  /** Two quotes within a text stand for one. */
  private string(text: string): Run {
    let value = text.slice(1, text.endsWith('"') && text.length > 1 ? -1 : undefined)
    let next = this.tokens[this.at]
    while (next?.kind === 'string') {
      value += `"${next.text.slice(1, -1)}`
      next = this.tokens[++this.at]
    }
    return () => value
  }

  private call(name: string): Run {
    const isCalled = this.take('(')
    if (!isCalled) {
      if (name === 'TRUE' || name === 'FALSE') return () => name === 'TRUE'
      return this.names.get(name) ?? (() => noName(name))
    }
    if (name === 'LET') return this.bracket(() => this.withNames())
    const found = findFunction(name)
    const args = this.bracket(() => {
      const read: Run[] = []
      if (this.tokens[this.at]?.text === ')') return read
      do {
        const isRange = typeof found === 'object' && kindAt(found.kinds, read.length) !== 'one'
        read.push(this.isGap() ? () => null : this.argument(isRange))
      } while (this.take(',') || this.take(';'))
      return read
    })
    if (found === 'waiting') this.isWaiting = true
    this.isSubtotal ||= name === 'SUBTOTAL'
    if (!found || found === 'waiting') return () => noName(name)
    this.isVolatile ||= found.isVolatile === true
    this.isRare ||= found.isRare === true
    const [like, sized] = [args[0], args[found.sized ?? args.length]].map((run) => run && this.places.get(run))
    if (like !== undefined && sized !== undefined) Object.assign(this.sources[sized] ?? {}, { sizedAs: like })
    if (found.isPlaced && like !== undefined) Object.assign(this.sources[like] ?? {}, { isPlace: true })
    const run: Run = (frame) =>
      found.run(
        args.map((one) => one(frame)),
        frame,
      )
    this.made.set(run, { call: name, args: args.map((one) => this.made.get(one)), runs: args })
    return run
  }

  /** "LET(name, value, …, result)": each value is worked out once, and known by its name from there on. */
  private withNames(): Run {
    const before = this.names
    const values: { run: Run; keep: (value: Argument) => void }[] = []
    this.isRare = true
    for (;;) {
      const [name, next] = [this.tokens[this.at], this.tokens[this.at + 1]]
      if (name?.kind !== 'name' || !/^[,;]$/.test(next?.text ?? '')) break
      this.at += 2
      const run = this.argument(true)
      let found: Argument = null
      const named: Run = () => found
      const made = this.made.get(run)
      if (made) this.made.set(named, made)
      values.push({ run, keep: (value) => (found = value) })
      this.names = new Map(this.names).set(name.text.toUpperCase(), named)
      if (!this.take(',') && !this.take(';')) throw ERR
    }
    const result = this.level(0)
    this.names = before
    const run: Run = (frame) => {
      for (const value of values) value.keep(value.run(frame))
      return result(frame)
    }
    const made = this.made.get(result)
    if (made) this.made.set(run, made)
    return run
  }

  private argument(isRange: boolean): Run {
    const before = this.isInRange
    this.isInRange ||= isRange
    const run = this.level(0)
    this.isInRange = before
    return run
  }

  /** Between two signs that part arguments. */
  private isGap = () => [',', ';', ')'].includes(this.tokens[this.at]?.text ?? ')')

  private source(token: Token): Run {
    let cell: Token | undefined = token
    const sheet = token.kind === 'sheet' ? token.text : undefined
    if (sheet) cell = this.tokens[this.at++]
    if (cell?.kind !== 'cell' && cell?.kind !== 'lines') return () => REF
    const place = this.sources.length
    if (cell.kind === 'lines') this.sources.push({ sheet, lines: cell.text })
    else {
      const hasLast = this.tokens[this.at]?.text === ':' && this.tokens[this.at + 1]?.kind === 'cell'
      const last = hasLast ? this.tokens[this.at + 1] : undefined
      if (last) this.at += 2
      this.sources.push({ sheet, first: readReference(cell.text), last: last && readReference(last.text) })
    }
    const { isInRange } = this
    const run: Run = (frame) => frame.read(place, isInRange)
    this.places.set(run, place)
    this.made.set(run, { source: place })
    return run
  }
}

/** Reads a formula once, however often it is worked out. */
export function compileFormula(formula: string): Compiled {
  try {
    const parser = new Parser(formula)
    const run = parser.readAll()
    const { sources, isVolatile, isRare, isWaiting, isSubtotal } = parser
    return { run, made: parser.made.get(run), sources, isVolatile, isRare, isWaiting, isSubtotal }
  } catch (error) {
    return {
      run: () => (error instanceof FormulaError ? error : ERR),
      sources: [],
      isVolatile: false,
      isRare: false,
      isWaiting: false,
      isSubtotal: false,
    }
  }
}

const nowhere: Frame = { row: 0, col: 0, read: () => REF }

/** What is left of a formula once its cells and functions stand as numbers: "2+3*4". */
export function evaluateArithmetic(text: string): number | FormulaError {
  const result = compileFormula(`=${text}`).run(nowhere)
  return isArea(result) ? ERR : toNumber(result)
}
