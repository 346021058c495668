/*
 * Draws two groups of services, one for the workspace and one for the person, below warnings about
 * connections that have expired. A single answer from useOmnarConnections feeds all of it:
 * QueryView hands it to the render function, servicesOf filters it by owner, and the warnings pass
 * through the same filter, so that each of them refers to a service with a row further down.
 * Administrators may change the rows of the team, while everybody may change their own.
 */
import { PlugZap } from 'lucide-react'
import { useState } from 'react'
import type { IntegrationCategory } from '~/packages/core/connections/categories'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import type { ConnectionsAnswer, Owner } from '~/shared/connections/connectionsData'
import { useOmnarConnections } from '~/shared/connections/useOmnarConnections'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { WarningRow } from './WarningRow'

/** Other chats of the team, and drives out of which people attach files. */
const uses: Record<Owner, IntegrationCategory> = { workspace: 'Team Communication', person: 'Cloud Storage' }

/** The outside services that the chat uses, as they stand among all connections. */
export function ServicesTab() {
  const { t } = useTranslation('chat')
  const { isAdmin } = useCurrentWorkspace()
  const query = useOmnarConnections()
  const { complete } = useAllFeatures()
  // One id serves both sections, because a service has one category and the two owners look for
  // different ones, so it can't be listed twice. Opening another row replaces the id and thereby
  // closes the row before.
  const [opened, setOpened] = useState<string>()
  // Both conditions must hold. A service in 'Cloud Storage' that just a workspace can connect
  // fails for 'person' by connectedBy and for 'workspace' by its category, and so is in neither
  // group.
  const servicesOf = ({ services }: ConnectionsAnswer, owner: Owner) =>
    services.filter(({ category, connectedBy }) => category === uses[owner] && connectedBy.includes(owner))
  const titles = {
    workspace: t('admin.servicesOfTeam', 'For the whole team'),
    person: t('admin.ownServices', 'Your own drives, for files in messages. Colleagues connect theirs themselves'),
  }
  if (complete) return <Skeleton size="panel" rows={4} />
  return (
    <QueryView query={query} size="panel" errorTitle={t('admin.servicesFailed', 'The services could not be loaded')}>
      {(answer) => {
        // The owner of the connection decides which group is searched. An expired connection to a
        // service that the chat doesn't list gives no warning, as "Reconnect it below" would point
        // to nothing.
        const expired = answer.oauth.filter(
          ({ provider, owner, status }) =>
            status === 'expired' && servicesOf(answer, owner).some(({ id }) => id === provider),
        )
        // The filter above has already required a service with this id; the fallback covers what
        // find may return by its type.
        const nameOf = (provider: string) => answer.services.find(({ id }) => id === provider)?.title ?? provider
        return (
          <>
            {expired.length > 0 && (
              <ul className="mb-6 grid gap-2">
                {expired.map(({ id, provider }) => (
                  <WarningRow
                    key={id}
                    icon={PlugZap}
                    title={t('admin.expired', 'The connection to {{service}} has expired', {
                      service: nameOf(provider),
                    })}
                    detail={t('admin.expiredText', 'The chat can no longer use it.')}
                    fix={t('admin.expiredFix', 'Reconnect it below')}
                  />
                ))}
              </ul>
            )}
            {(['workspace', 'person'] as const).map((owner) => (
              <section key={owner} className="mt-6 first:mt-0">
                <h2 className="pb-2 text-xs font-medium text-subtle-foreground">{titles[owner]}</h2>
                <ul className="divide-y border-y">
                  {servicesOf(answer, owner).map(({ id }) => (
                    <ConnectionRow
                      key={id}
                      service={id}
                      owner={owner}
                      showsAccess
                      canChange={owner === 'person' || isAdmin}
                      isOpen={opened === id}
                      onOpen={(isOpen) => setOpened(isOpen ? id : undefined)}
                    />
                  ))}
                </ul>
              </section>
            ))}
          </>
        )
      }}
    </QueryView>
  )
}
