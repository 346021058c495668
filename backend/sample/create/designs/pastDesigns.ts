import { colors, type DrawnPage, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, ochre, cobalt, celadon, sand, chalk } = colors

type Notice = { words: string; kind: Parameters<typeof vessel>[0]; ground: string; ink: string; glaze: string }

/** One line above one piece, on a square. */
const notice = ({ words, kind, ground, ink, glaze }: Notice): DrawnPage => ({
  width: 1080,
  height: 1080,
  name: 'Post',
  background: { type: 'color', color: ground },
  elements: [
    text(70, 90, 940, words, { size: 92, fill: ink, weight: '700', align: 'center' }),
    vessel(kind, 540, 980, 520, glaze),
  ],
})

const past = (name: string, page: Notice) => storedPages(name, [notice(page)])

export const winterMarket = past('winter-market', {
  words: 'Winter market, hall 2',
  kind: 'jar',
  ground: '#c6d3dc',
  ink: pine,
  glaze: cobalt,
})
export const seconds = past('seconds', {
  words: 'Seconds, half price',
  kind: 'bowl',
  ground: sand,
  ink: terracotta,
  glaze: celadon,
})
export const kilnEvening = past('kiln-evening', {
  words: 'Open kiln, Thursday',
  kind: 'vase',
  ground: pine,
  ink: chalk,
  glaze: ochre,
})
export const newHours = past('new-hours', {
  words: 'New opening hours',
  kind: 'mug',
  ground: '#e9b9a6',
  ink: pine,
  glaze: terracotta,
})
export const fairSign = past('fair-sign', {
  words: 'Halden, stand 14',
  kind: 'bottle',
  ground: chalk,
  ink: cobalt,
  glaze: pine,
})
