import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { integrationCategories } from '~/packages/core/connections/categories'
import { categoryNames } from '~/shared/connections/categoryNames'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import type { ConnectionsAnswer, Owner } from '~/shared/connections/connectionsData'
import { useOmnarConnections } from '~/shared/connections/useOmnarConnections'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { QueryView } from '~/shared/ui/QueryView'
import { ServicesSkeleton } from './ServicesSkeleton'

type Props = { owner: Owner; canChange?: boolean }

/** The services that features use, by category. */
export function ServiceGroups({ owner, canChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const query = useOmnarConnections()
  const { connections, complete } = useAllFeatures()
  const [opened, setOpened] = useState<string>()
  const used = new Set(connections.map(({ service }) => service))
  const shown = ({ services }: ConnectionsAnswer) =>
    services.filter(({ id, connectedBy }) => used.has(id) && connectedBy.includes(owner))
  if (complete) return <ServicesSkeleton />
  return (
    <QueryView
      query={query}
      skeleton={<ServicesSkeleton />}
      errorTitle={t('integrations.unread', 'Connections could not be loaded')}
    >
      {(answer) =>
        integrationCategories.map((category) => {
          const services = shown(answer).filter((service) => service.category === category)
          const { key, english } = categoryNames[category]
          return (
            services.length > 0 && (
              <section key={category} className="mt-6 first:mt-0">
                <h2 className="pb-2 text-xs font-medium text-subtle-foreground">{t(key, english)}</h2>
                <ul className="divide-y border-y">
                  {services.map(({ id }) => (
                    <ConnectionRow
                      key={id}
                      service={id}
                      owner={owner}
                      canChange={canChange}
                      isOpen={opened === id}
                      onOpen={(isOpen) => setOpened(isOpen ? id : undefined)}
                      isWorkspaceToo={
                        owner === 'person' &&
                        answer.oauth.some((one) => one.provider === id && one.owner === 'workspace')
                      }
                    />
                  ))}
                </ul>
              </section>
            )
          )
        })
      }
    </QueryView>
  )
}
