import { Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { BackToList } from '~/shared/ui/BackToList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Skeleton } from '~/shared/ui/Skeleton'

type Props = { title: string; backTo?: string }

/** In place of a form, for people who may look and change nothing. Until their rights are known it says nothing of them. */
export function ViewersOnly({ title, backTo = '/create/social/events' }: Props) {
  const { t } = useTranslation('social')
  const { isLoading } = useModuleAccess()
  return (
    <Page title={title} path={<BackToList href={backTo} />} width={isLoading ? 'form' : 'full'}>
      {isLoading ? (
        <Skeleton size="panel" rows={6} />
      ) : (
        <EmptyState
          icon={Lock}
          title={t('viewersOnly', 'You can look at this, but not change it')}
          text={t('viewersOnlyText', 'An administrator can give you more rights in Create.')}
        />
      )}
    </Page>
  )
}
