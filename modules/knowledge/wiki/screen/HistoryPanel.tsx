/*
 * Shows the undo history as one line of time: undone steps on top, done ones below them, and the
 * state at opening at the foot. Every row is a button that asks the page to jump there. The jump
 * changes page.history, which this panel observes, so the list is drawn anew with the steps on
 * their new side.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import type { BlockOperation } from '~/modules/knowledge/wiki/page/blockOperations'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import type { HistoryEntry } from '~/modules/knowledge/wiki/page/pageHistory'
import { historyEntryIcon, stepName } from './historyWords'

/** Words of the text that a step changed, to tell it from others. */
function wordsOf(operation: BlockOperation): string {
  // Mostly the text as it is after the step. A split gives its second part, and a deleted block
  // the text it had.
  switch (operation.type) {
    case 'update_block':
      return operation.newContent.text ?? ''
    case 'create_block':
    case 'delete_block':
      return operation.block.content.text ?? ''
    case 'split_block':
      return operation.secondContent.text ?? ''
    case 'merge_blocks':
      return operation.mergedContent.text ?? ''
    case 'batch':
      // The first part with any text speaks for the whole batch, nested batches included: parts
      // with '', 'Milk' and 'Eggs' give 'Milk'.
      return operation.operations.map(wordsOf).find(Boolean) ?? ''
    default:
      return ''
  }
}

/** All steps since the page was opened, the latest on top. A click jumps back to one, or forward again. */
export function HistoryPanel({ page }: { page: OpenPage }) {
  const { t } = useTranslation('kb')
  const { done, undone } = useObservable(page.history)
  // Undone steps count too: back at the start nothing is done, yet the rows for going forward must
  // stay.
  if (done.length + undone.length === 0) {
    return (
      <p className="p-4 text-sm text-muted-foreground">
        {t('wiki.noSteps', 'What you change here can be undone, step by step')}
      </p>
    )
  }
  const row = (
    { operation, description }: HistoryEntry,
    key: string,
    isUndone: boolean,
    isNow: boolean,
    jump: () => void,
  ) => {
    const { icon: Icon, tone } = historyEntryIcon(operation.type, description)
    return (
      <li key={key}>
        <button
          type="button"
          onClick={jump}
          aria-current={isNow ? 'step' : undefined}
          className={classes(
            'flex min-h-8 w-full items-center gap-2 rounded-md px-2 text-start text-sm hover:bg-hover pointer-coarse:min-h-11',
            isNow && 'bg-primary-soft font-medium',
            isUndone && 'text-subtle-foreground',
          )}
        >
          <Icon size={16} className={classes('shrink-0', !isUndone && tone)} aria-hidden />
          <span className="shrink-0">{stepName(description, t)}</span>
          <span className="min-w-0 flex-1 truncate text-xs text-subtle-foreground">{wordsOf(operation)}</span>
        </button>
      </li>
    )
  }
  // An undo index says how many steps remain done. With three done steps, the row at index 1 calls
  // jumpToUndoIndex(2) and so keeps two, and the last row calls it with 3 and changes nothing. The
  // rows are turned round only after map, so that each keeps its stored index. The button at the
  // foot keeps 0 steps.
  return (
    <ol aria-label={t('wiki.history', 'History')} className="p-2">
      {undone.map((entry, index) => row(entry, `undone ${index}`, true, false, () => page.jumpToRedoIndex(index)))}
      {done
        .map((entry, index) =>
          row(entry, `done ${index}`, false, index === done.length - 1, () => page.jumpToUndoIndex(index + 1)),
        )
        .toReversed()}
      <li>
        <button
          type="button"
          onClick={() => page.jumpToUndoIndex(0)}
          disabled={done.length === 0}
          className="flex min-h-8 w-full items-center rounded-md px-2 text-sm text-muted-foreground hover:bg-hover disabled:bg-primary-soft pointer-coarse:min-h-11"
        >
          {t('wiki.asOpened', 'As it was opened')}
        </button>
      </li>
    </ol>
  )
}
