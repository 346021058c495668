import { useMutation } from '@tanstack/react-query'
import { EyeOff } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { PageSkeleton } from '~/shared/shell/PageSkeleton'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { beginVisit, returnFrom } from './visit'

/** Where a look at a workspace begins: its token is exchanged for the view, which then belongs to this tab alone. */
export function SupportViewScreen() {
  const { t } = useTranslation('admin')
  const hasBegun = useRef(false)
  const { mutate, error } = useMutation({ mutationFn: beginVisit, meta: { tellsFailure: true } })
  useEffect(() => {
    // The token works once.
    if (hasBegun.current) return
    hasBegun.current = true
    mutate(new URLSearchParams(location.search))
  }, [mutate])
  if (!error) return <PageSkeleton />
  return (
    <main className="flex min-h-dvh flex-col bg-background">
      <EmptyState
        icon={EyeOff}
        title={t('supportView.notOpened', 'The workspace could not be shown')}
        text={reasonOf(error)}
        actions={
          <Button
            variant="primary"
            onClick={() => returnFrom(new URLSearchParams(location.search).get('viewAsReturn'))}
          >
            {t('supportView.back', 'Back to the console')}
          </Button>
        }
      />
    </main>
  )
}
