/** The signs that people use most, by the names they type after a colon. */
const names = `👍 thumbsup yes|👎 thumbsdown no|❤️ heart love|🎉 tada party|😂 joy laugh|😊 smile|👀 eyes look|✅ done check|🙏 thanks pray|🔥 fire
😀 grin|😄 happy|😁 beam|😅 sweat|🤣 rofl|🙂 slight|😉 wink|😍 adore|😘 kiss|😎 cool|🤔 thinking|😐 neutral|🙄 eyeroll|😴 sleep|😢 cry|😭 sob|😡 angry|😱 scream|🤯 mindblown|🥳 celebrate
😇 angel|🤗 hug|🤝 handshake deal|👏 clap|🙌 hooray|💪 strong|👋 wave hello|✌️ peace|👌 ok|🤞 luck|☝️ point|👇 down|👉 right|🫡 salute|🤷 shrug|🤦 facepalm|💯 hundred|⭐ star|✨ sparkles|💡 idea
⚡ fast|🚀 rocket launch|🎯 target|🏆 trophy|🥇 first|🎁 gift|🎂 cake|🍰 slice|☕ coffee|🍵 tea|🍕 pizza|🍎 apple|🍺 beer|🍷 wine|🌞 sun|🌧️ rain|❄️ snow|🌈 rainbow|🌱 plant|🌸 blossom
🐶 dog|🐱 cat|🦊 fox|🐟 fish|📌 pin|📎 clip|📅 calendar|⏰ clock alarm|⏳ wait|📈 up growth|📉 decline|📦 package|🚚 truck delivery|💰 money|💳 card|🧾 receipt|📞 phone|✉️ mail|📝 note|🔒 lock
🔑 key|🔧 tool|🛠️ repair|🏺 vase|🍽️ plate|🫖 teapot|🧱 brick|🎨 art|📷 camera|🎬 film|🎵 music|❗ important|❓ question|⚠️ warning|❌ cross|➕ plus|🆗 okay|🆕 new|🇳🇴 norway|🌍 world`

export type Emoji = { sign: string; words: string }

export const emojis: Emoji[] = names.split(/[|\n]/).map((entry) => {
  const [sign = '', ...words] = entry.split(' ')
  return { sign, words: words.join(' ') }
})

/** Offered first for an answer without words. */
export const quickReactions = ['👍', '❤️', '🎉', '😂', '👀', '✅']
