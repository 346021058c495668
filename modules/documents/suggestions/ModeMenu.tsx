import { ChevronDown, CloudOff, Eye, type LucideIcon, MessageSquareDiff, Pencil, Users } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { EditMode } from './editMode'

const modes: Record<EditMode, { icon: LucideIcon; label: Text; help: Text }> = {
  editing: {
    icon: Pencil,
    label: text('review:mode.editing', 'Editing'),
    help: text('review:mode.editingHelp', 'Change the text directly'),
  },
  suggesting: {
    icon: MessageSquareDiff,
    label: text('review:mode.suggesting', 'Suggesting'),
    help: text('review:mode.suggestingHelp', 'Others accept or reject what you change'),
  },
  viewing: {
    icon: Eye,
    label: text('review:mode.viewing', 'Viewing'),
    help: text('review:mode.viewingHelp', 'Read without changing anything'),
  },
}

/** How the person works on the document: writing, suggesting or reading. */
export function ModeMenu() {
  const { t } = useTranslation('review')
  const { mode, setMode, together } = useDocumentEditor()
  const { isLive, setLive } = together
  const isTogether = useObservable(isLive)
  const canPart = Boolean(useObservable(together.shared))
  const current = useObservable(mode)
  const { icon: Icon, label } = modes[current]
  return (
    <DropdownMenu
      align="end"
      entries={[
        ...(Object.keys(modes) as EditMode[]).map((one) => ({
          label: t(modes[one].label.key, modes[one].label.english),
          text: t(modes[one].help.key, modes[one].help.english),
          icon: modes[one].icon,
          checked: one === current,
          onSelect: () => setMode(one),
        })),
        'line',
        canPart && {
          label: isTogether
            ? t('editor:header.disableCollaboration', 'Turn off live collaboration')
            : t('editor:header.enableCollaboration', 'Turn on live collaboration'),
          icon: isTogether ? CloudOff : Users,
          onSelect: () => setLive(!isTogether),
        },
      ]}
      trigger={
        <button
          type="button"
          className="flex h-8 shrink-0 items-center gap-1.5 rounded-md px-2 text-sm text-muted-foreground hover:bg-hover hover:text-foreground"
        >
          <Icon size={16} aria-hidden />
          {t(label.key, label.english)}
          <ChevronDown size={14} aria-hidden />
        </button>
      }
    />
  )
}
