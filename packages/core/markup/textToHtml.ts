import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** Typed text as markup, with its paragraphs and lines. */
export const textToHtml = (text: string): string =>
  text
    .split(/\n{2,}/)
    .filter((part) => part.trim())
    .map((part) => `<p>${escapeMarkup(part.trim()).replaceAll('\n', '<br>')}</p>`)
    .join('')
