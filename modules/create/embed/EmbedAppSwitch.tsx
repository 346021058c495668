import { Hourglass } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { EmptyState } from '~/shared/ui/EmptyState'
import { EmbedNotice } from './EmbedNotice'

const EmbeddedDesign = lazyWithRetry(() => import('./EmbeddedDesign').then((file) => file.EmbeddedDesign))

const onCanvas = new Set(['design', 'whiteboard', 'presentation'])
/** Kinds of projects that will have editors of their own. */
const awaited = new Set(['doc', 'sheet', 'video', 'email', 'website', 'photo', 'pdf-tools'])

/** The editor for what an access opens. */
export function EmbedAppSwitch({ appType }: { appType: string }) {
  const { t } = useTranslation('common')
  if (onCanvas.has(appType)) return <EmbeddedDesign />
  if (!awaited.has(appType)) return null
  return (
    <EmbedNotice>
      <EmptyState
        icon={Hourglass}
        title={t('embedShell.noEditor', 'This cannot be opened here yet')}
        text={t('embedShell.noEditorWhy', 'There is no editor for this kind of project so far.')}
      />
    </EmbedNotice>
  )
}
