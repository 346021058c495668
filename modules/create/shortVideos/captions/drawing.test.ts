import { expect, it } from 'vitest'
import { newCaptions } from './captionData'
import { usualStyle } from './captionLooks'
import { cuesOf, maskWord, momentOf } from './cues'
import { drawCaption } from './drawCaption'
import { drawBlurRegions, drawEffectParticles, effectTextStyle, zoomAt, type DrawContext } from './effects'

/** A canvas that only writes down what is drawn on it, and whose pixels nobody can read. */
function newCanvas(width: number, height: number) {
  const drawn: [name: string, ...values: unknown[]][] = []
  const context = new Proxy({} as Record<string, unknown>, {
    get: (set, name: string) => set[name] ?? ((...values: unknown[]) => void drawn.push([name, ...values])),
  })
  return { canvas: { width, height } as HTMLCanvasElement, context: context as unknown as DrawContext, drawn }
}

it('lets sparks play around a word, each a little larger', () => {
  const { context, drawn } = newCanvas(1080, 1920)
  drawEffectParticles(context, 540, 1500, 300, 80, 'fire', 0, 1)
  const circles = drawn.filter(([name]) => name === 'arc').map(([, x, , radius]) => [x, radius])
  expect(circles).toEqual([
    [540, 2],
    [540 + Math.sin(3.1) * 120, 3],
    [540 + Math.sin(6.2) * 120, 4],
  ])
  expect(effectTextStyle('fire')?.color).toBe('hsl(45, 100%, 60%)')
  expect(effectTextStyle('rain')).toBeUndefined()
})

it('covers a field while it lasts, also where its pixels cannot be read', () => {
  const { canvas, context, drawn } = newCanvas(1080, 1920)
  const region = { id: 'a', x: 0.9, y: 0, width: 0.1, height: 0.5, startTime: 1, endTime: 3 }
  drawBlurRegions(context, canvas, [region], 3.1)
  expect(drawn).toEqual([])
  drawBlurRegions(context, canvas, [region], 3)
  expect(drawn).toContainEqual(['fillRect', 972, 0, 108, 960])
})

it('shows a line with its spoken word, bleeped words masked, until a moment after its end', () => {
  const words = ['Pure', 'glaze.', 'Next', 'one'].map((text, index) => ({ text, start: index, end: index + 0.9 }))
  const data = { ...newCaptions(words, 4), censoredWordIndices: [1] }
  const shown = (time: number, offset = 0) => {
    const moment = momentOf(cuesOf(data), time, offset)
    return moment && [moment.cue.text, moment.current]
  }
  expect(maskWord('“Hana’s”')).toBe('“H***’*”')
  expect([shown(0.5), shown(1.5), shown(1.5, 1000), shown(4.3), shown(4.5)]).toEqual([
    ['Pure g****.', 0],
    ['Pure g****.', 1],
    ['Next one', 0],
    ['Next one', -1],
    undefined,
  ])
  const phrases = cuesOf({
    ...data,
    style: { ...usualStyle, hasPhrases: true },
    wordOverrides: [{ wordIndex: 3, scale: 2 }],
  })
  expect(phrases.map(({ text, first, sizeMultiplier }) => [text, first, sizeMultiplier])).toEqual([
    ['Pure g****.', 0, 1.25],
    ['Next', 2, expect.any(Number)],
    ['one', 3, 2],
  ])
})

it('comes closer for a sentence, and goes back after it', () => {
  const near = [{ startTime: 2, endTime: 4, scale: 1.5 }]
  expect([1, 2, 3, 4, 5].map((time) => zoomAt(near, time))).toEqual([1, 1, 1.5, 1.5, 1])
  expect(zoomAt(near, 2.2)).toBeCloseTo(1.25)
})

it.each([
  ['We open on Monday.', ['We', 'open', 'on', 'Monday.'], 'ltr'],
  ['אנחנו פותחים ביום שני.', ['שני.', 'ביום', 'פותחים', 'אנחנו'], 'rtl'],
  ['קנו את iPhone Pro היום', ['היום', 'iPhone', 'Pro', 'את', 'קנו'], 'rtl'],
  ['Say שלום לך today', ['Say', 'לך', 'שלום', 'today'], 'ltr'],
])('writes the words of “%s” in the order in which they are read', (line, seen, direction) => {
  const { context, drawn } = newCanvas(1920, 1080)
  const measureText = (text: string) => ({
    width: text.length * 10,
    fontBoundingBoxAscent: 1,
    fontBoundingBoxDescent: 0,
  })
  Object.assign(context, { measureText })
  const words = line.split(' ').map((text, index) => ({ text, start: index, end: index + 1 }))
  const [cue] = cuesOf(newCaptions(words, words.length))
  drawCaption(context, { width: 1920, height: 1080 }, { cue: cue!, current: -1 }, usualStyle)
  const texts = drawn
    .filter(([name]) => name === 'fillText')
    .toSorted(([, , one], [, , other]) => Number(one) - Number(other))
  expect([texts.map(([, text]) => text), context.direction]).toEqual([seen, direction])
})
