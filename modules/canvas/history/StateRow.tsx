import { History, RotateCcw } from 'lucide-react'
import { formatHistoryAge } from '~/modules/create/services/versions/formatHistoryAge'
import { HistoryChangeBadge } from '~/modules/create/services/versions/HistoryChangeBadge'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { DesignState } from './designStates'
import { MiniCanvasPreview } from './MiniCanvasPreview'

function PageBlocks({ page, isCurrent }: { page: DesignPage; isCurrent: boolean }) {
  const { elements, width, height } = framedPage(page)
  return <MiniCanvasPreview elements={elements} canvasWidth={width} canvasHeight={height} isCurrent={isCurrent} />
}

function StatePicture({ state }: { state: DesignState }) {
  if (state.step?.page) return <PageBlocks page={state.step.page} isCurrent={state.isCurrent} />
  const picture = state.step ? undefined : state.picture
  return (
    <span
      className={classes(
        'flex h-9 w-12 shrink-0 items-center justify-center overflow-hidden rounded-xs bg-muted ring-1',
        state.isCurrent ? 'ring-primary' : 'ring-foreground/15',
      )}
    >
      {picture ? (
        <img src={resolveMediaSrc(picture)} alt="" className="size-full object-contain" />
      ) : (
        <History size={16} className="text-muted-foreground" aria-hidden />
      )}
    </span>
  )
}

type Props = { state: DesignState; name: string; onLook: () => void; onRestore: () => void }

/** One state of the design. What was taken back is paler, as the work can go on from there. */
export function StateRow({ state, name, onLook, onRestore }: Props) {
  const { t } = useTranslation('editor')
  const { timestamp, isCurrent, change, step } = state
  return (
    <div className="group flex h-13 items-center gap-1 rounded-md pe-1 text-sm hover:bg-hover">
      <button
        type="button"
        onClick={onLook}
        aria-current={isCurrent || undefined}
        className={classes(
          'ring-inset-focus flex h-full min-w-0 flex-1 items-center gap-2.5 rounded-md ps-2 text-start',
          step?.isTakenBack && 'opacity-60',
        )}
      >
        <StatePicture state={state} />
        <span className="grid min-w-0 flex-1">
          <span className="truncate font-medium">{name}</span>
          <span className="flex items-center gap-1.5 text-xs text-muted-foreground">
            <time dateTime={new Date(timestamp).toISOString()} className="truncate">
              {formatHistoryAge(timestamp, t)}
            </time>
            <HistoryChangeBadge change={change} />
          </span>
        </span>
      </button>
      {isCurrent ? (
        <span className="shrink-0 px-1 text-xs text-muted-foreground">{t('projects:versions.current', 'Current')}</span>
      ) : (
        <IconButton
          size="sm"
          icon={RotateCcw}
          label={t('projects:versions.restore', 'Restore “{{name}}”', { name })}
          onClick={onRestore}
        />
      )}
    </div>
  )
}
