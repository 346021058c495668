const grounds = ['#9fb8b2', '#ecdcc6', '#c8913a', '#b9563a', '#31558c']
const skins = ['#8d5a3b', '#c68d63', '#e6b896', '#f0cdb0', '#6f452c']
const hair = ['#2a1d17', '#5b3a24', '#8a6a3f', '#1b1b22', '#b98b4f']

/** The picture of somebody of the sample company, as its website shows it. */
export function haldenPortrait(path: string): string | undefined {
  const name = /^\/people\/([a-z-]+)\.svg$/.exec(path)?.[1]
  if (!name) return undefined
  const sum = Buffer.from(name).reduce((total, letter) => (total * 31 + letter) % 1_000_003, 7)
  const tone = (tones: string[], share: number) => tones[Math.floor(sum / share) % tones.length]
  const clothes = tone(['#33483f', '#f4ead9', '#24453c', '#dd7343'], 125)
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400" width="400" height="400">',
    `<rect width="400" height="400" fill="${tone(grounds, 1)}"/>`,
    `<path d="M60 400c0-90 60-130 140-130s140 40 140 130z" fill="${clothes}"/>`,
    `<rect x="170" y="210" width="60" height="80" rx="28" fill="${tone(skins, 5)}"/>`,
    `<ellipse cx="200" cy="165" rx="72" ry="84" fill="${tone(skins, 5)}"/>`,
    `<path d="M122 160c-6-80 40-104 80-104s84 28 76 104c-14-40-30-54-56-58-40 4-82 6-100 58z" fill="${tone(hair, 25)}"/></svg>`,
  ].join('')
}
