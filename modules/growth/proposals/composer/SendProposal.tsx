import { Send } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

const DealComposer = lazy(() => import('./DealComposer').then((file) => ({ default: file.DealComposer })))

/** On the page of a deal. */
export function SendProposal({ recordId }: { recordId?: string }) {
  const { t } = useTranslation('proposals')
  const [isOpen, setOpen] = useState(false)
  if (!recordId) return null
  return (
    <>
      <Button variant="primary" icon={Send} onClick={() => setOpen(true)}>
        {t('sendProposal', 'Send proposal')}
      </Button>
      {isOpen && (
        <Suspense>
          <DealComposer dealId={recordId} onClose={() => setOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
