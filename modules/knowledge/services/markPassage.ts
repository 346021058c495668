const name = 'knowledge-passage'
const isSign = /[^\p{L}\p{N}]+/gu

type Place = { node: Text; at: number }

/** The letters of everything within, each with its place. Layout and signs differ between a file and what was read from it. */
function lettersOf(box: Element): { letters: string; places: Place[] } {
  const places: Place[] = []
  let letters = ''
  const walker = document.createTreeWalker(box, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    if (!(node instanceof Text)) continue
    for (const { index, 0: letter } of node.data.matchAll(/[\p{L}\p{N}]/gu)) {
      letters += letter
      for (let unit = 0; unit < letter.length; unit++) places.push({ node, at: index + unit })
    }
  }
  return { letters, places }
}

const lettersIn = (words: string) => words.replace(isSign, '')

/** Where a passage begins: lines that recur, such as "Please note", say it only together with the others, or with the longest. */
function startOf(letters: string, passage: string): number {
  const whole = lettersIn(passage)
  const lines = passage.split('\n').map(lettersIn)
  const found = [whole, ...lines.sort((one, other) => other.length - one.length)].find((line) => letters.includes(line))
  return found ? letters.indexOf(found) - whole.indexOf(found) : 0
}

/** Where the lines of a passage stand within. */
export function rangesOfPassage(box: Element, passage: string): Range[] {
  const { letters, places } = lettersOf(box)
  let from = startOf(letters, passage)
  return passage.split('\n').flatMap((line) => {
    // Of a row the passage has the title, and then its cells in words of their own.
    const wanted = [line, line.split(': ')[0] ?? '']
      .map(lettersIn)
      .find((words) => words.length > 2 && letters.includes(words))
    if (!wanted) return []
    const next = letters.indexOf(wanted, from)
    const at = next < 0 ? letters.indexOf(wanted) : next
    if (next >= 0) from = next + wanted.length
    const first = places[at]
    const last = places[at + wanted.length - 1]
    if (!first || !last) return []
    const range = document.createRange()
    range.setStart(first.node, first.at)
    range.setEnd(last.node, last.at + 1)
    return [range]
  })
}

/** Marks a passage and scrolls to it as soon as it is drawn. Answers how to end that. */
export function markPassage(box: Element, passage: string): () => void {
  if (!('highlights' in CSS)) return () => {}
  const mark = () => {
    const ranges = rangesOfPassage(box, passage)
    const [first] = ranges
    if (!first) return
    observer.disconnect()
    CSS.highlights.set(name, new Highlight(...ranges))
    first.startContainer.parentElement?.scrollIntoView({ block: 'center' })
  }
  const observer = new MutationObserver(mark)
  observer.observe(box, { childList: true, subtree: true })
  const patience = setTimeout(() => observer.disconnect(), 15_000)
  mark()
  return () => {
    clearTimeout(patience)
    observer.disconnect()
    CSS.highlights.delete(name)
  }
}
