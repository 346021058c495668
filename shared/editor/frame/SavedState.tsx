import { CloudAlert, CloudCheck, CloudOff, CloudUpload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import { savedStateOf } from '~/shared/editor/saving/persistence'
import { Tooltip } from '~/shared/ui/Tooltip'

export type Saving = Pick<DocumentSession<never>, 'persistence' | 'saveDocument'>

/** Whether all is saved; a click saves now. */
export function SavedState({ persistence, saveDocument }: Saving) {
  const { t } = useTranslation('editor')
  const state = usePart(persistence.state, savedStateOf)
  const problem = usePart(persistence.state, ({ saveError }) => saveError)
  const failed = navigator.onLine ? CloudAlert : CloudOff
  const { icon: Icon, words } = {
    saving: { icon: CloudUpload, words: t('saved.saving', 'Saving…') },
    unsaved: { icon: CloudUpload, words: t('saved.unsaved', 'Unsaved changes') },
    new: { icon: CloudUpload, words: t('saved.notYet', 'Not saved yet') },
    kept: { icon: failed, words: t('saved.notYet', 'Not saved yet') },
    failed: { icon: failed, words: t('saved.notYet', 'Not saved yet') },
    saved: { icon: CloudCheck, words: t('saved.saved', 'Saved') },
  }[state]
  const help = {
    kept: t('saved.kept', 'Your changes are kept in this browser until they can be saved'),
    failed: problem,
    other: t('saved.saveNow', 'Save now'),
  }[state === 'kept' || state === 'failed' ? state : 'other']
  return (
    <Tooltip text={help ?? words} shortcut="⌘S">
      <button
        type="button"
        onClick={() => void saveDocument('manual')}
        className="touch-target relative flex h-8 shrink-0 items-center justify-center gap-1.5 rounded-md px-1 text-xs text-muted-foreground hover:text-foreground"
      >
        <Icon size={14} aria-hidden />
        <output className="max-md:sr-only">{words}</output>
      </button>
    </Tooltip>
  )
}
