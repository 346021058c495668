import { type ICommentOptions, Paragraph } from 'docx'
import type { TextComment } from './snapshot'

/**
 * Marks in a text where the words of each comment begin and end, and answers the comments with their answers. What is about no
 * words, or about words that are gone, stands at the beginning.
 */
export function placeComments(body: HTMLElement, comments: TextComment[]): ICommentOptions[] {
  const written: ICommentOptions[] = []
  for (const { passageId, replies, isResolved, ...first } of comments) {
    const parentId = written.length
    const thread = [first, ...replies].map(({ text, author, date }, index) => ({
      id: parentId + index,
      ...(index > 0 && { parentId }),
      resolved: isResolved,
      author,
      initials: Array.from(author.matchAll(/(?<!\p{L})\p{L}/gu), ([letter]) => letter).join(''),
      date: new Date(date),
      children: text.split('\n').map((line) => new Paragraph(line)),
    }))
    written.push(...thread)
    const words = Array.from(body.querySelectorAll<HTMLElement>(`[data-passage-id="${CSS.escape(passageId)}"]`))
    if (words.length === 0) {
      const place = document.createElement('span')
      body.querySelector('p, h1, h2, h3, h4')?.prepend(place)
      words.push(place)
    }
    const ids = thread.map(({ id }) => id).join(' ')
    words[0]!.dataset.commentsFrom = ids
    words.at(-1)!.dataset.commentsTo = ids
  }
  return written
}
