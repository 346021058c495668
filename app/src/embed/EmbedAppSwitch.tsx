import { Hourglass } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmbedNotice } from '~/modules/create/services/embed/EmbedNotice'
import { embeddedEditors } from '~/modules/create/services/embed/embeddedEditors'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { EmptyState } from '~/shared/ui/EmptyState'

const editorByKind = Object.fromEntries(
  Object.entries(embeddedEditors).flatMap(([kind, editor]) => (editor ? [[kind, lazyWithRetry(editor)]] : [])),
)

/** The editor for what an access opens. */
export function EmbedAppSwitch({ appType }: { appType: string }) {
  const { t } = useTranslation('common')
  const Editor = editorByKind[appType]
  if (Editor) return <Editor />
  return (
    <EmbedNotice>
      <EmptyState
        icon={Hourglass}
        title={t('embedShell.noEditor', 'This cannot be opened here yet')}
        text={t('embedShell.noEditorWhy', 'There is no editor for this kind of project yet.')}
      />
    </EmbedNotice>
  )
}
