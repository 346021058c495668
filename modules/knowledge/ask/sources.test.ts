/*
 * Checks the way from raw passages to the numbered sources under an answer: grouping by document,
 * finding which ones the answer names, numbering them, and giving each a readable name. The
 * passages are built by one helper that uses the file name as document id, so equal names mean the
 * same document.
 */
import { expect, it } from 'vitest'
import { groupSources, numberSources, orderCitedSources, sourceDisplayInfo, type Passage } from './sources'

const passage = (fileName: string, score = 1, more: Partial<Passage> = {}): Passage => ({
  documentId: fileName,
  fileName,
  sourceUrl: '',
  score,
  ...more,
})

it('makes one source of the passages of a document, the best first', () => {
  // "a" rises to 3, the better of its two scores. "b" and "c" tie at 2 and keep the order in which
  // they came.
  const groups = groupSources([passage('a', 1), passage('b', 2), passage('a', 3), passage('c', 2)])
  expect(groups.map(({ fileName, bestScore }) => [fileName, bestScore])).toEqual([
    ['a', 3],
    ['b', 2],
    ['c', 2],
  ])
  const nameless = (content: string) => passage('', 1, { content })
  const start = 'x'.repeat(60)
  // With neither id nor file name, the first 60 characters of the content serve as the key. The
  // first two differ only in the 61st and become one source; "y" is the other.
  expect(groupSources([nameless(`${start}1`), nameless(`${start}2`), nameless('y')])).toHaveLength(2)
})

// Outside brackets a name counts only from five letters on, so "kiln" with four is missed in plain
// text but found in brackets.
it.each([
  ['See [pricing guide].', 'Pricing-Guide.pdf', true],
  ['See [Pricing-Guide.pdf].', 'Pricing-Guide.pdf', true],
  ['The pricing guide says so.', 'Pricing-Guide.pdf', true],
  ['The kiln is hot.', 'Kiln.pdf', false],
  ['Hot [kiln].', 'Kiln.pdf', true],
  ['Nothing of that.', 'Pricing-Guide.pdf', false],
])('knows whether “%s” names %s', (answer, fileName, cited) => {
  // The other document scores 9 against 1, so the file under test can come first only by being
  // cited.
  const ordered = orderCitedSources(groupSources([passage('Other thing.pdf', 9), passage(fileName)]), answer)
  expect(ordered.map((group) => group.fileName)[cited ? 0 : 1]).toBe(fileName)
  expect(ordered.filter((group) => group.cited)).toHaveLength(cited ? 1 : 0)
})

it('numbers sources in the order in which an answer names them', () => {
  const passages = [passage('Kiln 1, manual.pdf', 3), passage('Kiln 2, manual.pdf', 2), passage('Gas.txt', 1)]
  const { text, sources } = numberSources(
    passages,
    'Cold [Kiln 2, manual.pdf]. Hot [Kiln 1, manual.pdf]. [Site](https://a.example) [x]',
  )
  // The first name met gets number 1, although its score is the lower one. A bracket followed by a
  // parenthesis is already a link and stays, as does "[x]", which is shorter than the two
  // characters required.
  expect(text).toBe('Cold [1](source:1). Hot [2](source:2). [Site](https://a.example) [x]')
  // Sources that the answer does not name come last, without a number in the text.
  expect(sources.map(({ fileName }) => fileName)).toEqual(['Kiln 2, manual.pdf', 'Kiln 1, manual.pdf', 'Gas.txt'])
})

const id = '0f9619ff-8b86-d011-b42d-00c04fc964ff'
it.each([
  ['price_list-2026.xlsx', '', undefined, 'Price list 2026', null],
  [id, 'https://files.example/a/blue%20glaze.pdf?x=1', undefined, 'Blue glaze', null],
  [id, '', undefined, 'Document 3', null],
  ['50%.txt', '', undefined, '50%', null],
  ['First week', `/knowledge/${id}`, undefined, 'First week', id],
  ['First week', '', id, 'First week', id],
])('calls %s by a name that people read', (fileName, url, entityId, displayName, pageId) => {
  // Position 2 counts from zero, hence "Document 3" where neither the file name nor the address
  // offers a name.
  expect(sourceDisplayInfo(fileName, url, entityId, 2)).toEqual({
    displayName,
    pageId,
    isKnowledgePage: pageId !== null,
  })
})
