const levels = ['very-weak', 'weak', 'fair', 'strong', 'very-strong'] as const

export type StrengthLevel = (typeof levels)[number]
export type Strength = { score: number; level: StrengthLevel; entropyBits: number }

/** What people choose most, and what is therefore tried first. */
const common = new Set(
  `123456 123456789 12345678 1234567 12345 1234567890 1234 111111 000000 123123 654321 666666 121212 112233 696969 555555 7777777
  password password1 password123 passord passord123 passw0rd p@ssw0rd qwerty qwerty123 qwertyuiop 1q2w3e4r 1q2w3e4r5t 1qaz2wsx qazwsx
  zxcvbnm asdfgh asdfghjkl abc123 abcd1234 a123456 letmein welcome welcome1 velkommen admin administrator root test test123 guest
  user login master secret changeme default iloveyou sunshine princess dragon monkey shadow football baseball superman batman
  michael jordan jennifer hunter ashley daniel charlie thomas george summer winter spring autumn sommer hello hello123 freedom
  whatever trustno1 starwars computer internet killer pepper ginger cheese flower cookie banana chocolate access mustang soccer
  hockey ranger buster tigger hannah purple orange silver golden diamond`
    .split(/\s+/)
    .filter(Boolean),
)

const kinds: [RegExp, number][] = [
  [/[a-z]/, 26],
  [/[A-Z]/, 26],
  [/[0-9]/, 10],
  [/[^a-zA-Z0-9]/, 32],
]

/** How much of the length is lost where a password follows a pattern. */
function weightOf(password: string): number {
  const distinct = new Set(password).size
  if (distinct === 1 && password.length > 1) return 0.15
  return (
    (/(.)\1\1/s.test(password) ? 0.75 : 1) *
    (/^(abc|123|qwe|password|azerty)/i.test(password) ? 0.6 : 1) *
    (distinct < password.length / 2 ? 0.8 : 1)
  )
}

const steps = [28, 45, 65, 90]

/** How hard a password is to guess, in bits and five levels. */
export function measurePasswordStrength(password: string): Strength {
  if (!password) return { score: 0, level: 'very-weak', entropyBits: 0 }
  if (common.has(password.toLowerCase())) return { score: 0, level: 'very-weak', entropyBits: 4 }
  const pool = kinds.reduce((sum, [kind, size]) => sum + (kind.test(password) ? size : 0), 0)
  const bits = password.length * Math.log2(Math.max(pool, 2)) * weightOf(password)
  const score = steps.filter((step) => bits >= step).length
  return { score, level: levels[score] ?? 'very-strong', entropyBits: Math.round(bits) }
}
