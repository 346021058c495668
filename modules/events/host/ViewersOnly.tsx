import { Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'

/** In place of a form, for people who may look at events and not change them. */
export function ViewersOnly({ title }: { title: string }) {
  const { t } = useTranslation('social')
  return (
    <Page title={title} path={<BackToList href="/create/social/events" />}>
      <EmptyState
        icon={Lock}
        title={t('viewersOnly', 'You can look at events, but not change them')}
        text={t('viewersOnlyText', 'An administrator can give you more rights in Create.')}
      />
    </Page>
  )
}
