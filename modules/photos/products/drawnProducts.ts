import type { FittedLook, Quad } from '~/modules/photos/model/fitted'
import { quadOfBox } from '~/modules/photos/fitting/quads'
import type { Product } from './mockupPrompt'

type Part = {
  path: string
  fill?: string
  line?: string
  width?: number
  /** Darker towards its right side. */ isShaded?: boolean
}

/** A thing in a square of 1000, and where a design lies on it. */
export type DrawnProduct = {
  parts: Part[]
  print: Quad
  look?: Partial<Pick<FittedLook, 'projection' | 'bulge' | 'rounding'>>
  /** Where it stands, or the middle of its shadow. */
  foot: number
}

const box = (x: number, y: number, right: number, bottom: number): Quad =>
  quadOfBox({ x, y, width: right - x, height: bottom - y })
const card: Quad = [
  { x: 150, y: 500 },
  { x: 640, y: 350 },
  { x: 860, y: 560 },
  { x: 330, y: 740 },
]

/** As flat things in soft colours: they pass for no photo. */
export const drawnProducts: Record<Product['id'], DrawnProduct> = {
  tote: {
    parts: [
      { path: 'M375 350C375 90 625 90 625 350', line: '#d9ccb4', width: 26 },
      { path: 'M245 340h510l32 545q-287 34-574 0z', fill: '#efe6d5', isShaded: true },
      { path: 'M350 430V345C350 110 650 110 650 345v85', line: '#e2d6c0', width: 26 },
    ],
    print: box(325, 470, 675, 820),
    foot: 895,
  },
  mug: {
    parts: [
      { path: 'M690 410h60a95 95 0 0 1 95 95v80a95 95 0 0 1-95 95h-60', line: '#e4ddd1', width: 52 },
      { path: 'M230 310v480a230 42 0 0 0 460 0V310z', fill: '#f5f1ea', isShaded: true },
      { path: 'M230 310a230 42 0 0 0 460 0a230 42 0 0 0-460 0', fill: '#fbf9f5' },
      { path: 'M248 313a212 33 0 0 0 424 0a212 33 0 0 0-424 0', fill: '#c9bfb0' },
    ],
    print: box(230, 350, 690, 760),
    look: { projection: 'tube', bulge: 26 },
    foot: 825,
  },
  shirt: {
    parts: [
      {
        path: 'M345 150L205 215 95 420l130 70 50-80v480h450V410l50 80 130-70-110-205-140-65q-155 110-310 0z',
        fill: '#f4f2ee',
        isShaded: true,
      },
      { path: 'M345 150q155 110 310 0l-22-6q-133 84-266 0z', fill: '#dcd8d0' },
    ],
    print: box(370, 340, 630, 700),
    foot: 905,
  },
  poster: {
    parts: [
      { path: 'M210 90h580v800H210z', fill: '#7a5637', isShaded: true },
      { path: 'M232 112h536v756H232z', fill: '#fdfcfa' },
    ],
    print: box(262, 142, 738, 838),
    foot: 900,
  },
  box: { parts: [], print: box(170, 190, 830, 860), look: { projection: 'cube' }, foot: 850 },
  bottle: {
    parts: [
      { path: 'M445 90h110v60H445z', fill: '#2f2b28' },
      {
        path: 'M450 150h100v130c0 70 120 80 120 190v380q0 42-42 42H372q-42 0-42-42V470c0-110 120-120 120-190z',
        fill: '#47685b',
        isShaded: true,
      },
      { path: 'M330 500v290a170 16 0 0 0 340 0V500a170 16 0 0 1-340 0', fill: '#f6f2ea', isShaded: true },
    ],
    print: box(330, 516, 670, 796),
    look: { projection: 'tube', bulge: 13 },
    foot: 892,
  },
  notebook: {
    parts: [
      { path: 'M262 130h500q22 0 22 22v716q0 22-22 22H262z', fill: '#f7f4ee' },
      { path: 'M240 120h510q22 0 22 22v716q0 22-22 22H240z', fill: '#39566b', isShaded: true },
      { path: 'M240 120h44v760h-44z', fill: '#2c4455' },
    ],
    print: box(330, 190, 730, 810),
    foot: 892,
  },
  card: {
    parts: [
      { path: 'M150 500v16l180 240 530-180v-16L330 740z', fill: '#d6d0c5' },
      { path: 'M150 500L640 350 860 560 330 740z', fill: '#fbf9f5' },
    ],
    print: card,
    foot: 700,
  },
  phone: {
    parts: [
      { path: 'M362 80h276q52 0 52 52v736q0 52-52 52H362q-52 0-52-52V132q0-52 52-52z', fill: '#1d2026' },
      { path: 'M364 98h272q36 0 36 36v732q0 36-36 36H364q-36 0-36-36V134q0-36 36-36z', fill: '#eef0f3' },
    ],
    print: box(328, 98, 672, 902),
    look: { rounding: 10 },
    foot: 925,
  },
  cushion: {
    parts: [
      {
        path: 'M150 170q350 70 700 0q-62 330 0 660q-350-66-700 0q62-330 0-660z',
        fill: '#ece4d8',
        isShaded: true,
      },
    ],
    print: box(265, 265, 735, 735),
    look: { bulge: 8, rounding: 2 },
    foot: 830,
  },
}
