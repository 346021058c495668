import { ChevronDown, Redo2, Undo2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { useObservable } from '~/shared/editor/observable'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { BackLink } from './BackLink'
import { type Saving, SavedState } from './SavedState'

export type TopBarProps = {
  name: string
  /** Null where there is nothing to go back to. */
  backHref: string | null
  /** In place of "Back to projects". */
  backLabel?: string
  /** The editor itself asks before unsaved work is left, as nothing is saved there unless people say so. */
  asksToLeave?: boolean
  /** The menu behind the name. */
  nameEntries?: MenuEntry[]
  /** Nothing for those who may only look. */
  saving?: Saving
  /** In place of the usual words on whether all is saved. */
  savedState?: ReactNode
  history: EditorHistory
  /** In the middle of the bar, such as a choice of devices. */
  middle?: ReactNode
  /** Answers questions on the editor. */
  help?: ReactNode
  /** At the end of the bar. */
  actions?: ReactNode
}

function HistoryButtons({ names, undo, redo }: EditorHistory) {
  const { t } = useTranslation('editor')
  const { undo: last, redo: next } = useObservable(names)
  return (
    <>
      <IconButton
        icon={Undo2}
        label={last ? t('topBar.undoNamed', 'Undo: {{name}}', { name: last }) : t('topBar.undo', 'Undo')}
        shortcut="⌘Z"
        disabled={last === undefined}
        onClick={undo}
      />
      <IconButton
        icon={Redo2}
        label={next ? t('topBar.redoNamed', 'Redo: {{name}}', { name: next }) : t('topBar.redo', 'Redo')}
        shortcut="⌘⇧Z"
        disabled={next === undefined}
        onClick={redo}
      />
    </>
  )
}

export function TopBar(props: TopBarProps) {
  const {
    name,
    backHref,
    backLabel,
    asksToLeave,
    nameEntries = [],
    saving,
    savedState,
    history,
    middle,
    help,
    actions,
  } = props
  const { t } = useTranslation('editor')
  return (
    <header className="on-ink relative flex h-topbar shrink-0 items-center gap-1 pe-2">
      {backHref ? (
        <BackLink href={backHref} label={backLabel} saving={asksToLeave ? undefined : saving} />
      ) : (
        <span className="w-2 shrink-0" />
      )}
      <h1 data-tour="editor-name" className="flex min-w-0 text-sm font-medium max-md:-ms-2">
        {nameEntries.some(Boolean) ? (
          <DropdownMenu
            align="start"
            entries={nameEntries}
            trigger={
              <button
                type="button"
                className="flex h-8 min-w-0 items-center gap-2 rounded-md px-1 hover:bg-hover md:px-2"
              >
                <span className="truncate">{name}</span>
                <ChevronDown size={14} className="shrink-0 text-muted-foreground max-md:hidden" aria-hidden />
              </button>
            }
          />
        ) : (
          <span className="truncate px-2">{name}</span>
        )}
      </h1>
      {saving ? (
        <>
          {savedState ?? <SavedState {...saving} />}
          <span className="mx-1.5 hidden h-5 w-px bg-border md:block" />
          <span data-tour="editor-undo" className="flex shrink-0 items-center gap-1">
            <HistoryButtons {...history} />
          </span>
        </>
      ) : (
        <span className="px-1 text-xs text-muted-foreground">{t('topBar.viewing', 'You can view but not edit')}</span>
      )}
      <span className="flex-1" />
      {/* The middle of the window, as long as nothing else stands there. */}
      {middle && <div className="md:mx-2 xl:absolute xl:left-1/2 xl:mx-0 xl:-translate-x-1/2">{middle}</div>}
      <FeatureParts place="editor bar" recordId="" isQuiet />
      {help}
      {actions}
    </header>
  )
}
