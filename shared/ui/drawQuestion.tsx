import { createRoot } from 'react-dom/client'
import type { Question } from './askToConfirm'
import { ConfirmDialog } from './ConfirmDialog'

/** As long as the dialog takes to leave. */
const leaving = 300

/** Draws the question over the page, and answers once it is answered. */
export function drawQuestion(question: Question & { no?: string }): Promise<boolean | undefined> {
  const root = createRoot(document.createElement('div'))
  return new Promise((resolve) => {
    const draw = (isOpen: boolean) =>
      root.render(
        <ConfirmDialog
          {...question}
          isOpen={isOpen}
          onConfirm={() => answer(true)}
          onRefuse={() => answer(false)}
          onClose={() => answer(undefined)}
        />,
      )
    const answer = (isConfirmed?: boolean) => {
      draw(false)
      setTimeout(() => root.unmount(), leaving)
      resolve(isConfirmed)
    }
    draw(true)
  })
}
