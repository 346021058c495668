/*
 * Lists the places an agreement can be brought in from and reports the choice through callbacks,
 * without reading a file itself. The computer, the library and the templates answer a click at
 * once. The drives come from driveTypes, and each row looks up its own connection first: a click
 * then goes on, starts connecting, or explains that the service is not available. All rows are
 * drawn by the same Source button.
 */
import { Cloud, FolderOpen, LayoutTemplate, Monitor, type LucideIcon } from 'lucide-react'
import { driveNames, driveTypes } from '~/modules/files/services/drives/driveNames'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useConnection } from '~/shared/connections/useConnection'
import { openFeedback } from '~/shared/feedback/openFeedback'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'

/**
 * The parent decides what follows a choice. A drive is passed on by its type, so one callback
 * serves all of them.
 */
type Props = {
  onLocal: () => void
  onLibrary: () => void
  onPlatform: () => void
  onDrive: (drive: DriveType) => void
}

/** Where an agreement can come from. */
export function ImportSources({ onLocal, onLibrary, onPlatform, onDrive }: Props) {
  const { t } = useTranslation('esignature')
  return (
    <ul className="grid gap-2">
      <Source
        icon={Monitor}
        label={t('sources.local', 'From this computer')}
        text={t('sources.localText', 'PDF, Word or HTML')}
        onClick={onLocal}
      />
      <Source
        icon={FolderOpen}
        label={t('sources.library', 'From Files')}
        text={t('sources.libraryText', 'What your team keeps here')}
        onClick={onLibrary}
      />
      <Source
        icon={LayoutTemplate}
        label={t('sources.platform', 'From your document templates')}
        text={t('sources.platformText', 'With your logo, and places for whoever signs')}
        onClick={onPlatform}
      />
      {driveTypes.map((drive) => (
        <DriveSource key={drive} drive={drive} onChoose={() => onDrive(drive)} />
      ))}
    </ul>
  )
}

/** A drive opens once it is connected. One that is not set up can be asked for. */
function DriveSource({ drive, onChoose }: { drive: DriveType; onChoose: () => void }) {
  const { t } = useTranslation('esignature')
  // Each row has its own connection state and its own connect mutation, so a drive that is being
  // connected doesn't block the others.
  const { state, connect } = useConnection(drive)
  const service = driveNames[drive]
  // What a click does depends on the state: 'connected' goes on, 'not set up' shows a notice with
  // a way to ask for it, and 'expired' or 'not connected' fall through to connecting. 'loading'
  // never gets here by a click, since the button is disabled then.
  const choose = () => {
    if (state === 'connected') return onChoose()
    if (state === 'not set up') {
      return showToast({
        kind: 'info',
        title: t('sources.notHere', '{{service}} is not available here yet', { service }),
        action: { label: t('sources.askForIt', 'Ask for it'), onClick: () => openFeedback('support') },
      })
    }
    connect.mutate(undefined, {
      // Connecting can end without an error and still without a connection. The drive opens only
      // on a true result, so the person doesn't have to click a second time after connecting.
      onSuccess: (isConnected) => isConnected && onChoose(),
      onError: (error) => showToast({ kind: 'error', title: failureText(error) }),
    })
  }
  // An expired connection reads the same as a missing one, because the same click mends both.
  // While loading the text is empty, and the minimum height of that line in Source keeps the row
  // from jumping when the words arrive.
  const words = {
    loading: '',
    connected: t('sources.connected', 'Connected'),
    expired: t('sources.connect', 'Connect it first'),
    'not connected': t('sources.connect', 'Connect it first'),
    'not set up': t('sources.notSetUp', 'Not set up yet'),
  }[state]
  return (
    <Source
      icon={Cloud}
      label={service}
      text={words}
      isBusy={state === 'loading' || connect.isPending}
      onClick={choose}
    />
  )
}

type SourceProps = { icon: LucideIcon; label: string; text: string; isBusy?: boolean; onClick: () => void }

/**
 * A busy row is a disabled button, which is what keeps a second click from starting another
 * connection.
 */
const Source = ({ icon: Icon, label, text, isBusy, onClick }: SourceProps) => (
  <li>
    <button
      type="button"
      disabled={isBusy}
      onClick={onClick}
      className="flex w-full items-center gap-3 rounded-md border bg-card px-3 py-2.5 text-start hover:bg-hover disabled:opacity-50"
    >
      <Icon size={18} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block text-sm font-medium">{label}</span>
        <span className="block min-h-4 text-xs text-muted-foreground">{text}</span>
      </span>
    </button>
  </li>
)
