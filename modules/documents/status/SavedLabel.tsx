import { CloudAlert, CloudCheck, CloudOff, CloudUpload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import { Tooltip } from '~/shared/ui/Tooltip'
import { savedLabel, saveStatusOf } from './savedLabel'
import { useSeconds } from './useSeconds'

const icons = {
  idle: CloudUpload,
  saving: CloudUpload,
  saved: CloudCheck,
  'saved-local': CloudOff,
  error: CloudAlert,
}

type Props = {
  session: Pick<DocumentSession<never>, 'persistence' | 'saveDocument' | 'isOutdated'>
  /** When the document was saved last before it was opened. */
  storedAt?: number
  /** Lies in no folder of the workspace. */
  isPersonal: boolean
}

/** Whether the text is saved, and how long that is ago. A click saves now. */
export function SavedLabel({ session: { persistence, saveDocument, isOutdated }, storedAt, isPersonal }: Props) {
  const { t } = useTranslation('editor')
  const state = useObservable(persistence.state)
  const now = useSeconds()
  // Beside a newer version it waits for the person, not for a connection.
  const isRefused = useObservable(isOutdated) && saveStatusOf(state) === 'saved-local'
  const status = isRefused ? 'idle' : saveStatusOf(state)
  const savedAt = isRefused ? undefined : (state.lastSavedAt ?? storedAt)
  const Icon = icons[status === 'idle' && savedAt ? 'saved' : status]
  const place = isPersonal
    ? t('header.savedInMyFilesPersonal', 'Saved in My files (personal)')
    : t('header.savedInWorkspace', 'Saved in workspace')
  const help =
    status === 'saved-local'
      ? t(
          'header.savedLocallyHint',
          "Your changes are saved in this browser but haven't reached the cloud yet. They'll sync automatically when you reconnect or refresh.",
        )
      : status !== 'error' && savedAt
        ? place
        : t('saved.saveNow', 'Save now')
  return (
    <Tooltip text={help} shortcut="⌘S">
      <button
        type="button"
        onClick={() => void saveDocument('manual')}
        className="touch-target relative flex min-w-0 shrink items-center gap-1.5 rounded-md px-1 text-xs text-muted-foreground hover:text-foreground"
      >
        <Icon size={14} className="shrink-0" aria-hidden />
        <output className="truncate">{savedLabel(t, status, savedAt, now)}</output>
      </button>
    </Tooltip>
  )
}
