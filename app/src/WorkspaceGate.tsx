import { Building2 } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Outlet } from 'react-router'
import { useOpenWorkspace } from '~/packages/core/workspace/useOpenWorkspace'
import { PageSkeleton } from '~/shared/shell/PageSkeleton'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SuspendedWorkspace } from './SuspendedWorkspace'
import { useLinkedWorkspace } from './useLinkedWorkspace'

const WithoutWorkspace = promptPart(
  () => import('./WithoutWorkspace').then((file) => file.WithoutWorkspace),
  <PageSkeleton />,
)

/** Opens the pages of a workspace once it is known which one. The frame around them stands already. */
export function WorkspaceGate({ admitsGuests = false }: { admitsGuests?: boolean }) {
  const { t } = useTranslation('common')
  const link = useLinkedWorkspace()
  const { query, own, suspended, isOpen, isWithout, isForeign } = useOpenWorkspace(link.slug, link.forget)
  const forgetLink = useEffectEvent(link.forget)
  const hasArrived = isOpen && link.slug !== null
  useEffect(() => {
    if (hasArrived) forgetLink()
  }, [hasArrived])

  if (suspended) return <SuspendedWorkspace name={suspended.name} address={suspended.support_address} />
  if (isOpen || (isWithout && admitsGuests)) return <Outlet />
  if (isWithout) return <WithoutWorkspace />
  if (!isForeign && !query.isError) return <PageSkeleton />
  return (
    <main className="flex min-w-0 flex-1 flex-col bg-background">
      {isForeign ? (
        <EmptyState
          isAlone
          icon={Building2}
          title={t('workspace.foreign', 'You are not a member of this workspace')}
          text={t('workspace.foreignWhy', 'The person who sent you the link can invite you.')}
          actions={
            <Button variant="primary" onClick={link.forget}>
              {t('workspace.openOwn', 'Open {{name}}', { name: own?.name })}
            </Button>
          }
        />
      ) : (
        <ErrorState
          title={t('workspace.couldNotLoad', 'Your workspaces could not be loaded')}
          text={t('connectionLost', 'The connection to the server was lost.')}
          onRetry={() => void query.refetch()}
        />
      )}
    </main>
  )
}
