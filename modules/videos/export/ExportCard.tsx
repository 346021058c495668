import { CircleAlert, CircleCheck, Clapperboard, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import type { ExportState, RunningExport } from './runExport'

function useWords(form: string, state: ExportState): [title: string, text: string] {
  const { t } = useTranslation('videos')
  switch (state.kind) {
    case 'running': {
      const minutes = Math.ceil((state.left ?? 0) / 60_000)
      const left =
        state.left === undefined
          ? t('export.goOn', 'You can go on editing')
          : state.left < 50_000
            ? t('export.soon', 'Less than a minute left')
            : minutes === 1
              ? t('export.oneMinute', '1 minute left')
              : t('export.minutes', '{{count}} minutes left', { count: minutes })
      return [t('export.running', 'Exporting {{form}}', { form }), left]
    }
    case 'ready':
      return [t('export.ready', 'Ready'), t('export.waits', '{{form}}, not saved yet', { form })]
    case 'saving':
      return [t('export.saving', 'Saving…'), form]
    case 'saved':
      return [t('export.saved', 'Saved'), form]
    case 'handed':
      return [t('export.ready', 'Ready'), t('export.handed', '{{form}} is in your downloads', { form })]
    default:
      return [
        t('export.failed', 'The video could not be exported'),
        t('export.checkThese', 'Check your connection and the free space on your disk, and try again'),
      ]
  }
}

/** A running export, in the place of the toasts. */
export function ExportCard({ running }: { running: RunningExport }) {
  const { t } = useTranslation('videos')
  const { form, picture, save, close } = running
  const state = useObservable(running.state)
  const [title, text] = useWords(form, state)
  const isRunning = state.kind === 'running'
  const canSave = state.kind === 'ready' || state.kind === 'handed'
  const Icon = state.kind === 'failed' ? CircleAlert : state.kind === 'saved' ? CircleCheck : Clapperboard
  return (
    <section
      aria-label={t('export.title', 'Export')}
      className="flex w-full items-center gap-3 rounded-lg bg-popover p-3 font-sans text-popover-foreground shadow-md sm:w-90"
    >
      {picture ? (
        <img src={picture} alt="" className="h-12 w-18 shrink-0 rounded-sm bg-muted object-cover" />
      ) : (
        <span className="flex h-12 w-18 shrink-0 items-center justify-center rounded-sm bg-muted text-muted-foreground">
          <Icon size={18} aria-hidden />
        </span>
      )}
      <span className="grid min-w-0 flex-1 gap-1.5 text-sm">
        <span className="flex items-baseline gap-2">
          <span role={state.kind === 'failed' ? 'alert' : 'status'} className="flex-1 truncate font-medium">
            {title}
          </span>
          {isRunning && <span className="tnum text-xs text-muted-foreground">{Math.floor(state.part * 100)}%</span>}
        </span>
        {isRunning && <Progress label={title} value={state.part} />}
        {state.kind === 'saving' && <Progress label={title} />}
        <span className="text-xs text-muted-foreground">{text}</span>
        {canSave && (
          // Beside it the words would have no room in most languages.
          <span>
            <Button size="sm" variant={state.kind === 'ready' ? 'primary' : undefined} loading={false} onClick={save}>
              {state.kind === 'ready' ? t('export.save', 'Save') : t('export.saveAgain', 'Save again')}
            </Button>
          </span>
        )}
      </span>
      <IconButton
        size="sm"
        icon={X}
        label={isRunning ? t('export.cancelIt', 'Cancel export') : t('common:close', 'Close')}
        onClick={() => void close()}
      />
    </section>
  )
}
