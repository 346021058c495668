import { lazy, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { startSignLink } from './startSignLink'
import { useSignLinks } from './useSignLinks'

const ChooseDocumentDialog = lazy(() =>
  import('~/modules/legal/signing/ChooseDocumentDialog').then((file) => ({ default: file.ChooseDocumentDialog })),
)

/** Begins a link with the document that everybody signs who opens it. */
export function NewSignLinkDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const { refresh } = useSignLinks()
  const [id] = useState(() => crypto.randomUUID())
  return (
    <Suspense>
      <ChooseDocumentDialog
        title={t('newSignLink', 'New SignLink')}
        text={t('newSignLinkText', 'Choose what everybody signs who opens the link. Then you place the fields.')}
        begin={async (chosen) => {
          const address = await startSignLink({ workspaceId, id }, chosen)
          void refresh()
          return address
        }}
        onClose={onClose}
      />
    </Suspense>
  )
}
