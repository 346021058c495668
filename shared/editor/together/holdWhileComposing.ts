/** How long somebody can rest in the middle of a word before they see what others wrote. */
const patience = 2000
/** A text field still reads the word after the browser has said that it is whole. */
const readingTime = 50

const events = ['compositionstart', 'compositionupdate', 'compositionend']

/**
 * A word that is composed, as in Japanese or on a phone, breaks where the text around it changes: its letters then stand twice.
 * What others write waits until it is whole, as if it had been longer on its way.
 */
export function holdWhileComposing<Change>(receive: (change: Change) => void) {
  const waiting: Change[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  function release(): void {
    timer = undefined
    for (const change of waiting.splice(0)) receive(change)
  }
  function hold({ type }: Event): void {
    clearTimeout(timer)
    timer = setTimeout(release, type === 'compositionend' ? readingTime : patience)
  }
  for (const name of events) document.addEventListener(name, hold, true)
  return {
    receive(change: Change): void {
      if (timer === undefined) receive(change)
      else waiting.push(change)
    },
    end(): void {
      clearTimeout(timer)
      for (const name of events) document.removeEventListener(name, hold, true)
    },
  }
}
