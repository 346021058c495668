/*
 * Checks which part of a mail ends up behind the fold. Each case gives markup straight to
 * frameDocument, without cleanMail before it, and names the text expected inside the fold, or
 * undefined where everything must stay open.
 */
import { expect, it } from 'vitest'
import { frameDocument, plainMailHtml } from './mailBody'

const folded = (html: string) => {
  const page = new DOMParser().parseFromString(frameDocument(html, false, 'Earlier'), 'text/html')
  // The summary comes first in the details, so the last child is the quote itself.
  return page.querySelector('details')?.lastElementChild?.textContent
}

const wrote =
  '<div class="gmail_quote"><div class="gmail_attr">Ida wrote: </div><blockquote class="gmail_quote">Blue?</blockquote></div>'
it.each([
  ['plain lines', plainMailHtml('Yes\n\nOn Monday Ida wrote:\n> Blue?'), 'On Monday Ida wrote:\n> Blue?'],
  [
    'plain lines that are forwarded',
    plainMailHtml('See below\n\n---------- Forwarded message ---------\nBlue?'),
    undefined,
  ],
  ['a quote with its first line', `<p>Yes</p>${wrote}`, 'Ida wrote: Blue?'],
  [
    'only what a forwarded mail quotes',
    `<p>See</p><div class="gmail_quote"><p>Yes</p>${wrote}</div>`,
    'Ida wrote: Blue?',
  ],
  [
    'only what our forwarded mail quotes',
    '<p>See</p><div data-quoted="forward"><p>Yes</p><blockquote type="cite">Blue?</blockquote></div>',
    'Blue?',
  ],
])('folds %s', (_, html, quote) => {
  expect(folded(html)).toBe(quote)
})
