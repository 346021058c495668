/*
 * Chooses what stands beside the cells and draws the frame around it. The hook turns the shared
 * `side` value into a title and content, and the caller passes both to the component together with
 * the width. Closing clears that same value, after which the hook returns undefined and the caller
 * has nothing left to draw.
 */
import { X } from 'lucide-react'
import { type ReactNode, Suspense } from 'react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'

/**
 * The three panels are imported separately, so that opening a chart does not fetch the code for
 * pivot tables or the assistant.
 */
const ChartPanel = lazyPart(() => import('~/modules/sheets/charts/ChartPanel').then((file) => file.ChartPanel))
const PivotPanel = lazyPart(() => import('~/modules/sheets/pivot/PivotPanel').then((file) => file.PivotPanel))
const AssistantPanel = lazyPart(() =>
  import('~/modules/sheets/assistant/AssistantPanel').then((file) => file.AssistantPanel),
)

/** What is open beside the cells: the properties of a chart or a pivot table, or the assistant. */
export function useSidePanel(): { title: string; content: ReactNode } | undefined {
  const { t } = useTranslation('sheets')
  const { side } = useSheetEditor()
  const open = useObservable(side)
  if (!open) return undefined
  // The id as key mounts the panel anew for another chart, so that nothing half typed for the
  // first one is carried over to the second.
  if (open.kind === 'chart')
    return { title: t('chart.name', 'Chart'), content: <ChartPanel key={open.id} id={open.id} /> }
  if (open.kind === 'pivot') return { title: t('pivot.title', 'Pivot table'), content: <PivotPanel /> }
  // Only the assistant is left here. A further kind of side needs its own branch above, or it
  // would appear as the assistant.
  return { title: t('assistant.title', 'Ask AI'), content: <AssistantPanel /> }
}

/** At the end side of the cells, on small screens over their lower part. */
export function SidePanel({ title, content, isWide }: { title: string; content: ReactNode; isWide: boolean }) {
  const { t } = useTranslation('sheets')
  const { side, focusGrid } = useSheetEditor()
  // The button pressed to close disappears with the panel, so the focus is handed back to the grid
  // and the keys work on the cells again.
  const close = () => {
    side.set(undefined)
    focusGrid()
  }
  const shown = <Suspense fallback={<Skeleton rows={5} size="panel" />}>{content}</Suspense>
  // Not modal, because the cells above have to stay within reach, for instance while a range is
  // picked for the panel.
  if (!isWide)
    return (
      <Sheet side="bottom" isModal={false} title={title} onClose={close}>
        <div className="flex max-h-[45dvh] flex-col overflow-y-auto">{shown}</div>
      </Sheet>
    )
  return (
    <div className="flex h-full flex-col">
      <header className="flex h-10 shrink-0 items-center border-b ps-4 pe-2">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{title}</h2>
        <IconButton size="sm" icon={X} label={t('common:close', 'Close')} onClick={close} />
      </header>
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">{shown}</div>
    </div>
  )
}
