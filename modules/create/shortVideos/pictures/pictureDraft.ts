import { plainFileName } from '~/shared/files/fileNameOf'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { overlayPositions, type OverlayPosition } from './overlay'

export const mostPictures = 10

export type PostImage = {
  id: string
  /** A data URL, or the address of the stored file. */
  url: string
  /** Its name in the storage, once it lies there. */
  picture?: string
}
export type Slide = PostImage & { text: string; position: OverlayPosition }

const quoteStyles = ['minimal', 'bold', 'frame'] as const
export type QuoteStyle = (typeof quoteStyles)[number]
const logoChoices = ['brand', 'picture', 'words', 'none'] as const
export type LogoChoice = (typeof logoChoices)[number]

export type PictureDraft = {
  slides: Slide[]
  hasTexts: boolean
  quoteStyle: QuoteStyle
  /** `url` and `picture` are of a picture in place of the logo. */
  logo: { choice: LogoChoice; words: string } & Partial<Omit<PostImage, 'id'>>
}

const oneOf = <Value extends string>(values: readonly Value[], value: unknown): Value | undefined =>
  values.find((one) => one === value)

/** The pictures of a post as somebody left them, on whatever computer. */
export function readPictures(stored: Json, addressOf: (name: string) => string): PictureDraft {
  const { slides, hasTexts, quoteStyle, logo } = jsonObject(stored)
  const { choice, words, picture } = jsonObject(logo)
  return {
    slides: (Array.isArray(slides) ? slides : []).map(jsonObject).flatMap((slide) => {
      const name = jsonText(slide.picture)
      const position = oneOf(overlayPositions, slide.position) ?? 'bottom-center'
      return name
        ? [
            {
              id: jsonText(slide.id) || name,
              picture: name,
              url: addressOf(name),
              text: jsonText(slide.text),
              position,
            },
          ]
        : []
    }),
    hasTexts: hasTexts !== false,
    quoteStyle: oneOf(quoteStyles, quoteStyle) ?? 'minimal',
    logo: {
      choice: oneOf(logoChoices, choice) ?? 'brand',
      words: jsonText(words),
      ...(jsonText(picture) && { picture: jsonText(picture), url: addressOf(jsonText(picture)) }),
    },
  }
}

/** The same to be stored. What has no file yet follows once it has. */
export const storedPictures = ({ slides, logo, ...others }: PictureDraft): Json => ({
  ...others,
  slides: slides.flatMap(({ id, picture, text, position }) => (picture ? [{ id, picture, text, position }] : [])),
  logo: { choice: logo.choice, words: logo.words, ...(logo.picture && { picture: logo.picture }) },
})

/** The stored names of the pictures of a post. */
export const picturesOf = (stored: Json): string[] => readPictures(stored, (name) => name).slides.map(({ url }) => url)

/** How the files are called that somebody downloads. */
export const fileNamesOf = (headline: string, isSingle: boolean, count: number): string[] =>
  isSingle
    ? [`${plainFileName(headline).slice(0, 30)}-post.jpg`]
    : Array.from(
        { length: count },
        (_, index) => `${plainFileName(headline.slice(0, 20)) || 'carousel'}-slide-${index + 1}.jpg`,
      )
