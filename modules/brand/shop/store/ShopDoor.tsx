import { useMutation } from '@tanstack/react-query'
import { MailOpen } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ClosedLink, LinkEnded, LinkPassword } from '~/shared/sharing/ClosedLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { openShopWith } from './shopData'

type Props = {
  link: string
  /** With which the shop was refused. */
  status: unknown
  onOpen: (grant: string | null) => void
  onRetry: () => void
}

/** What stands in place of a shop that does not open by itself. */
export function ShopDoor({ link, status, onOpen, onRetry }: Props) {
  const { t } = useTranslation('storefront')
  const open = useMutation({
    mutationFn: (password: string) => openShopWith(link, password),
    onSuccess: ({ problem, grant }) => {
      if (!problem) onOpen(grant ?? null)
    },
  })
  if (status === 401) {
    return (
      <LinkPassword
        title={t('gate.password', 'This shop has a password')}
        text={t('gate.passwordText', 'You get it from the company that sent you here.')}
        problem={open.data?.problem}
        isChecking={open.isPending}
        onSubmit={(password) => open.mutate(password)}
      />
    )
  }
  if (status === 403) {
    return (
      <ClosedLink>
        <EmptyState
          icon={MailOpen}
          title={t('gate.invited', 'This shop is for invited customers')}
          text={t('gate.invitedText', 'Open it with the link in your invitation. If you have none, ask for one.')}
        />
      </ClosedLink>
    )
  }
  if (status === 404) return <LinkEnded title={t('gate.closed', 'This shop is not open')} />
  return (
    <ClosedLink>
      <ErrorState title={t('gate.failed', 'The shop could not be loaded')} onRetry={onRetry} />
    </ClosedLink>
  )
}
