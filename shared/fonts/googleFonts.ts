import { functionsAddress } from '~/packages/db/backendSettings'

export type GoogleFontFace = { weight: number; style: 'normal' | 'italic'; url: string; filename: string }

const hundreds = [100, 200, 300, 400, 500, 600, 700, 800, 900]
const forms = {
  all: `ital,wght@${hundreds.flatMap((weight) => [`0,${weight}`, `1,${weight}`]).join(';')}`,
  upright: `wght@${hundreds.join(';')}`,
}

/** One face for each weight and style: where a sheet has several for other letters, the last. */
export function parseGoogleFontFaces(sheet: string, family: string): GoogleFontFace[] {
  const faces = new Map<string, GoogleFontFace>()
  for (const [block] of sheet.matchAll(/@font-face\s*\{[^}]*\}/g)) {
    const url = /url\(["']?([^"')]+\.woff2[^"')]*)["']?\)/.exec(block)?.[1]
    if (!url) continue
    const weight = Number(/font-weight:\s*(\d+)/.exec(block)?.[1] ?? 400)
    const style = /font-style:\s*(italic|oblique)/.test(block) ? ('italic' as const) : ('normal' as const)
    const filename = `${family.toLowerCase().replace(/\s+/g, '-')}-${weight}-${style}.woff2`
    faces.set(`${weight} ${style}`, { weight, style, url, filename })
  }
  return [...faces.values()]
}

/** The faces of a web font by its name; none where nobody has one of that name. */
export async function fetchGoogleFontFaces(family: string): Promise<GoogleFontFace[]> {
  for (const axes of [forms.all, forms.upright]) {
    const address = `/css2?family=${encodeURIComponent(family)}:${axes}&display=swap`
    // oxlint-disable-next-line no-await-in-loop -- the second only where the first has no answer
    const answer = await fetch(`${functionsAddress}/google-font-proxy?url=${encodeURIComponent(address)}`)
    // oxlint-disable-next-line no-await-in-loop
    if (answer.ok) return parseGoogleFontFaces(await answer.text(), family)
  }
  return []
}
