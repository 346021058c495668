import { useSyncExternalStore } from 'react'

/** The signs that people use most, by the names they type after a colon. All others come with the first colon. */
const names = `👍 thumbsup yes|👎 thumbsdown no|❤️ heart love|🎉 tada party|😂 joy laugh|😊 smile|👀 eyes look|✅ done check|🙏 thanks pray|🔥 fire
😀 grin|😄 happy|😁 beam|😅 sweat|🤣 rofl|🙂 slight|😉 wink|😍 adore|😘 kiss|😎 cool|🤔 thinking|😐 neutral|🙄 eyeroll|😴 sleep|😢 cry|😭 sob|😡 angry|😱 scream|🤯 mindblown|🥳 celebrate
😇 angel|🤗 hug|🤝 handshake deal|👏 clap|🙌 hooray|💪 strong|👋 wave hello|✌️ peace|👌 ok|🤞 luck|☝️ point|👇 down|👉 right|🫡 salute|🤷 shrug|🤦 facepalm|💯 hundred|⭐ star|✨ sparkles|💡 idea
⚡ fast|🚀 rocket launch|🎯 target|🏆 trophy|🥇 first|🎁 gift|🎂 cake|🍰 slice|☕ coffee|🍵 tea|🍕 pizza|🍎 apple|🍺 beer|🍷 wine|🌞 sun|🌧️ rain|❄️ snow|🌈 rainbow|🌱 plant|🌸 blossom
🐶 dog|🐱 cat|🦊 fox|🐟 fish|📌 pin|📎 clip|📅 calendar|⏰ clock alarm|⏳ wait|📈 up growth|📉 decline|📦 package|🚚 truck delivery|💰 money|💳 card|🧾 receipt|📞 phone|✉️ mail|📝 note|🔒 lock
🔑 key|🔧 tool|🛠️ repair|🏺 vase|🍽️ plate|🫖 teapot|🧱 brick|🎨 art|📷 camera|🎬 film|🎵 music|❗ important|❓ question|⚠️ warning|❌ cross|➕ plus|🆗 okay|🆕 new|🇳🇴 norway|🌍 world`

/** `words` are all by which it is found, its name among them. */
export type Emoji = { sign: string; name: string; words: string; skins?: string[] }

/** The sign in the tone that somebody has chosen, where it has one. */
export const inTone = ({ sign, skins }: Emoji, tone: number): string => skins?.[tone - 1] ?? sign

export const commonEmojis: Emoji[] = names.split(/[|\n]/).map((entry) => {
  const [sign = '', ...words] = entry.split(' ')
  return { sign, name: words[0] ?? '', words: words.join(' ') }
})

/** Offered first for an answer without words. */
export const quickReactions = ['👍', '❤️', '🎉', '😂', '👀', '✅']

let known = commonEmojis
/** The language whose names are here, or on their way. */
let asked: string | undefined
const listeners = new Set<() => void>()

const plain = (sign: string) => sign.replaceAll('\uFE0F', '')

/** Some are written with or without the mark that asks for colours. */
export const isSameSign = (one: string, other: string): boolean => plain(one) === plain(other)

async function load(language: string) {
  const { emojiNames } = await import('./emojiNames')
  const names = await emojiNames(language)
  const typed = new Map(commonEmojis.map(({ sign, words }) => [plain(sign), words]))
  const all = names.flatMap(({ unicode, label, tags = [], group, skins }) =>
    group === undefined
      ? []
      : [
          {
            sign: unicode,
            name: label,
            words: [typed.get(plain(unicode)), label, ...tags].join(' ').trim(),
            skins: skins?.slice(0, 5).map((skin) => skin.unicode),
          },
        ],
  )
  if (language !== asked) return
  const others = new Set(commonEmojis.map(({ sign }) => plain(sign)))
  const common = all.filter(({ sign }) => others.has(plain(sign)))
  known = [...common, ...all.filter(({ sign }) => !others.has(plain(sign)))]
  listeners.forEach((listener) => listener())
}

/** Fetches the names of all signs once somebody looks for one. */
export function loadEmojis(language: string): void {
  if (language === asked) return
  asked = language
  load(language).catch(() => {
    if (language === asked) asked = undefined
  })
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useEmojis = () => useSyncExternalStore(follow, () => known)
