import type { CanvasElement } from '~/shared/drawing/page/element'

const tags = /\{\{([^{}]+)\}\}/g

/** A tag that is written out within a text, such as `{{first_name}}`. */
export type WrittenTag = { tag: string; start: number; end: number; substring: string }

export const writtenTags = (text: string | undefined): WrittenTag[] =>
  text?.includes('{{')
    ? [...text.matchAll(tags)].map(({ 0: substring, 1: tag = '', index }) => ({
        tag: tag.trim(),
        substring,
        start: index,
        end: index + substring.length,
      }))
    : []

/** A plain text with values in the place of its tags. One that has none stays as it is written. */
export const fillWords = (text: string, valueOf: (tag: string) => string | undefined): string =>
  text.replace(tags, (written, tag: string) => valueOf(tag.trim()) ?? written)

export const writeTag = (tag: string): string => `{{${tag}}}`

/** Fields that are nothing but a tag: a picture's address, or a colour. */
export const taggedFields = (element: CanvasElement) =>
  (['imageSrc', 'fill'] as const).flatMap((field) => {
    const value = element[field]
    const [found] = typeof value === 'string' ? writtenTags(value) : []
    return found && found.substring === value ? { tag: found.tag, field } : []
  })
