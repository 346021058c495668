import { sampleAttribute } from '~/packages/core/markup/sampleMarks'
import { isPlaceholderPicture } from './writing/placeholderPicture'

/** Marks an element of a block whose words, which are escaped already, are only a sample. */
export const sampleMark = (words: string): string => ` ${sampleAttribute}="${words}"`

export type SampleLeft = { kind: 'link' | 'words' | 'picture'; words: string; element: Element }

const leadsNowhere = /^(#|https?:\/\/)?$/i
const wordsOf = (element: Element) => (element.textContent ?? '').replace(/\s+/g, ' ').trim()

/** What blocks brought and nobody has changed: links that lead nowhere, words, and grey pictures. */
export function samplesLeft(page: ParentNode): SampleLeft[] {
  return [...page.querySelectorAll(`a[href], img, [${sampleAttribute}]`)].flatMap((element): SampleLeft[] => {
    const [words, sample] = [wordsOf(element), element.getAttribute(sampleAttribute)]
    if (element.matches('img')) {
      const isGrey = sample !== null || isPlaceholderPicture(element.getAttribute('src') ?? '')
      return isGrey ? [{ kind: 'picture', words: '', element }] : []
    }
    const href = element.getAttribute('href')?.trim()
    if (href !== undefined && leadsNowhere.test(href)) return [{ kind: 'link', words, element }]
    return sample && sample === words ? [{ kind: 'words', words, element }] : []
  })
}

export const samplesIn = (html: string): SampleLeft[] => samplesLeft(new DOMParser().parseFromString(html, 'text/html'))
