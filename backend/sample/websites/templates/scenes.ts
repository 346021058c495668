import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** The colours of a template: main, second, accent, ground of pictures, letters. */
export type Colors = [main: string, second: string, accent: string, ground: string, ink: string]

const box = (x: number, y: number, width: number, height: number, fill: string, round = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`
const disc = (x: number, y: number, radius: number, fill: string) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`
const path = (d: string, fill: string) => `<path d="${d}" fill="${fill}"/>`
const line = (d: string, color: string, width = 14) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

type Scene = (colors: Colors) => string

/** Flat still lifes on a table, 960 × 720, in the colours of their template. */
const scenes: Record<string, Scene> = {
  houses: ([main, second, accent, , ink]) =>
    path('M150 330L290 210L430 330V620H150z', main) +
    path('M130 340L290 200L450 340z', ink) +
    box(250, 470, 80, 150, accent) +
    box(190, 380, 60, 60, '#fff') +
    box(330, 380, 60, 60, '#fff') +
    box(500, 260, 300, 360, second) +
    [0, 1, 2].map((row) => [0, 1, 2].map((at) => box(535 + at * 85, 300 + row * 90, 55, 55, '#fff')).join('')).join(''),
  mirror: ([main, second, accent, , ink]) =>
    disc(420, 320, 210, main) +
    disc(420, 320, 180, '#fff') +
    line('M300 400L500 200M350 440L560 230', '#e6e9ee', 20) +
    box(660, 400, 90, 220, second, 20) +
    box(685, 350, 40, 60, ink) +
    box(780, 470, 80, 150, accent, 16) +
    box(400, 530, 40, 90, ink),
  plate: ([main, second, accent, , ink]) =>
    disc(480, 370, 230, '#fff') +
    disc(480, 370, 160, '#f1f1ee') +
    disc(440, 350, 70, accent) +
    disc(530, 330, 50, second) +
    disc(500, 420, 58, main) +
    line('M170 200V560M130 200V290Q170 330 210 290V200', ink) +
    line('M800 560V200Q740 280 800 370', ink),
  charts: ([main, second, accent, , ink]) =>
    box(170, 160, 620, 400, '#fff', 16) +
    box(250, 380, 80, 120, second) +
    box(370, 320, 80, 180, accent) +
    box(490, 260, 80, 240, main) +
    line('M230 340L390 260L530 210L700 190', ink, 10) +
    box(420, 560, 120, 60, ink),
  frames: ([main, second, accent, , ink]) =>
    box(150, 130, 380, 300, '#fff') +
    box(175, 155, 330, 250, second) +
    path('M175 405L300 250L390 350L440 300L505 405z', main) +
    disc(430, 220, 30, accent) +
    box(600, 330, 230, 290, ink) +
    box(622, 352, 186, 246, accent) +
    disc(715, 470, 62, '#fff'),
  weights: ([main, second, accent, , ink]) =>
    box(220, 390, 520, 36, ink, 18) +
    box(250, 270, 70, 276, main, 18) +
    box(330, 310, 50, 196, second, 14) +
    box(640, 270, 70, 276, main, 18) +
    box(580, 310, 50, 196, second, 14) +
    disc(480, 170, 70, accent),
  tools: ([main, second, accent, , ink]) =>
    box(230, 330, 500, 290, main, 16) +
    box(230, 420, 500, 30, ink) +
    line('M380 330V250H580V330', ink, 26) +
    box(455, 400, 50, 70, accent, 8) +
    line('M770 620L830 300', second, 30) +
    box(770, 220, 140, 70, ink, 10),
  shelf: ([main, second, accent, , ink]) =>
    box(130, 340, 700, 20, ink) +
    box(190, 200, 110, 140, main, 10) +
    box(350, 240, 150, 100, accent, 50) +
    box(560, 170, 70, 170, second, 30) +
    box(680, 220, 90, 120, '#fff', 8) +
    box(230, 480, 140, 140, second, 12) +
    box(430, 440, 90, 180, accent, 40) +
    box(590, 500, 180, 120, main, 12),
}

export type SceneName = keyof typeof scenes

export function scene(name: SceneName, colors: Colors): string {
  const [, , , ground, ink] = colors
  return `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="720" viewBox="0 0 960 720">${box(0, 0, 960, 720, ground)}${scenes[name]?.(colors) ?? ''}${path('M0 620H960V720H0z', ink)}</svg>`,
  )}`
}

/** What a template looks like, in small: its own headline beside its picture. The headline breaks by itself, in any language. */
export function thumbnail(name: string, headline: string, colors: Colors, picture: SceneName): string {
  const [main, , , ground, ink] = colors
  const letters = `color:${ink};font-family:'Funnel Display',Arial,sans-serif;font-weight:600`
  const top = `<text x="40" y="52" font-family="Funnel Display,Arial,sans-serif" font-size="20" font-weight="600" fill="${ink}">${escapeMarkup(name)}</text>`
  const words = `<foreignObject x="40" y="124" width="370" height="290"><div xmlns="http://www.w3.org/1999/xhtml" dir="auto" style="${letters};font-size:40px;line-height:46px">${escapeMarkup(headline)}<div style="width:130px;height:38px;margin-top:14px;border-radius:6px;background:${main}"></div></div></foreignObject>`
  const shown = `<g transform="translate(420 104) scale(0.354 0.4167)">${scenes[picture]?.(colors) ?? ''}</g>`
  return `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600" viewBox="0 0 800 600">${box(0, 0, 800, 600, '#fff')}${top}${[560, 630, 700].map((x) => box(x, 40, 50, 8, '#c5c3bf', 4)).join('')}${box(0, 84, 800, 340, ground)}${words}${shown}${[40, 290, 540].map((x) => box(x, 456, 220, 90, ground, 6) + box(x, 562, 120, 10, ink, 5)).join('')}</svg>`,
  )}`
}
