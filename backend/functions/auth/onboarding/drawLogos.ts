import { drawInitials } from './drawInitials'

type Wish = { name: string; industry?: string | null; words?: string | null; count: number }

/** Two colours that go together, with what they suit. */
const palettes: [colors: [string, string], suits: RegExp][] = [
  [['#33483f', '#c8a45c'], /craft|ceramic|furnit|wood|garden|farm|natur|keramik/i],
  [['#b4472e', '#f2c14e'], /food|restaurant|caf|bak|kitchen|bar\b|wine|hotel/i],
  [['#1f4e8c', '#4fb3bf'], /health|clinic|care|medic|dent|insur|bank|financ|law/i],
  [['#5b3cc4', '#f2648b'], /design|agency|media|studio|music|event|fashion|beauty/i],
  [['#0f766e', '#84cc16'], /energy|clean|climate|logist|transport|build|construct/i],
  [['#2843dc', '#16b8d9'], /tech|software|data|it\b|consult/i],
]

/** The same words always draw the same pictures, others draw others. */
const numberOf = (text: string) =>
  Array.from(text).reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 9973, 7)

type Draw = (letters: (color: string, y: number) => string, dark: string, light: string) => string

const shapes: Draw[] = [
  (letters, dark, light) =>
    `<rect width="400" height="400" rx="88" fill="${dark}"/><rect x="120" y="312" width="160" height="16" rx="8" fill="${light}"/>${letters('#fff', 192)}`,
  (letters, dark, light) =>
    `<circle cx="200" cy="200" r="184" fill="#fff" stroke="${dark}" stroke-width="28"/><path d="M200 16a184 184 0 0 1 184 184" fill="none" stroke="${light}" stroke-width="28"/>${letters(dark, 200)}`,
  (letters, dark, light) =>
    `<path d="M0 88A88 88 0 0 1 88 0H400V312A88 88 0 0 1 312 400H0Z" fill="${light}"/><path d="M0 88A88 88 0 0 1 88 0H400L0 400Z" fill="${dark}"/>${letters('#fff', 200)}`,
]

/** Simple marks out of a name's initials, in colours that suit its trade. */
export async function drawLogos({ name, industry, words, count }: Wish): Promise<string[]> {
  const letters = await drawInitials(name)
  const about = `${industry ?? ''} ${words ?? ''} ${name}`
  const start = Math.max(
    palettes.findIndex(([, suits]) => suits.test(about)),
    -1,
  )
  const first = start === -1 ? numberOf(name) : start
  const turn = words ? numberOf(words) : 0
  return Array.from({ length: count }, (_, index) => {
    const [[dark, light]] = palettes[(first + (index === 2 ? 1 + (turn % 4) : 0)) % palettes.length]!
    const draw = shapes[(index + turn) % shapes.length]!
    return `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 400 400">${draw(letters, dark, light)}</svg>`
  })
}
