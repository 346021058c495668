import { beginsRight } from '~/packages/core/languages/beginsRight'
import { emojiFamily, hasEmoji } from '~/shared/fonts/emojiFamily'
import { loadWebFont } from './loadWebFont'
import { trimSignatureImage } from './trimSignature'

/** The typefaces in which people sign by typing. */
export const signatureHands = ['Caveat', 'Dancing Script', 'Sacramento']

/** Has the letters of scripts that no hand has. */
const letters = 'Golos Text'

/** A typed name as a picture; empty where the browser has no canvas. A long name is written smaller, to stand there whole. */
export function renderTypedSignature(text: string, fontFamily: string, isCompact = false): string {
  const canvas = document.createElement('canvas')
  canvas.width = isCompact ? 200 : 600
  canvas.height = 160
  const pen = canvas.getContext('2d')
  if (!pen) return ''
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  const write = (size: number) => (pen.font = `${size}px "${fontFamily}", "${letters}", "${emojiFamily}"`)
  const usual = isCompact ? 64 : 56
  write(usual)
  // Letters of a hand reach beyond the width that is measured.
  const room = canvas.width - 40
  const { width } = pen.measureText(text)
  if (width > room) write(Math.floor((usual * room) / width))
  pen.fillStyle = 'black'
  pen.direction = beginsRight(text) ? 'rtl' : 'ltr'
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  pen.fillText(text, canvas.width / 2, canvas.height / 2)
  return canvas.toDataURL('image/png')
}

/** A typed name, cut to its ink, once its typeface can be drawn. Without it the name would stand there in another one. */
export async function typedSignature(text: string, hand: string, isCompact: boolean): Promise<string> {
  await loadWebFont(hand, [400])
  await Promise.all([hand, letters].map((family) => document.fonts.load(`56px "${family}"`, text)))
  if (hasEmoji(text)) await document.fonts.load(`56px "${emojiFamily}"`, text)
  return trimSignatureImage(renderTypedSignature(text, hand, isCompact))
}
