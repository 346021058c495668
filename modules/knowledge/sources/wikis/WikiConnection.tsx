import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { useConnection } from '~/shared/connections/useConnection'
import { Skeleton } from '~/shared/ui/Skeleton'

type Props = { service: string; name: string; children: ReactNode }

/** The first step: the person's own account at another wiki. What it may read there can be chosen once it stands. */
export function WikiConnection({ service, name, children }: Props) {
  const { t } = useTranslation('kb')
  const { state, service: offered } = useConnection(service)
  if (state === 'loading' || !offered) return <Skeleton size="panel" />
  const isForOthers = state === 'not set up' && offered.missing_settings.length === 0
  return (
    <>
      <ul>
        <ConnectionRow service={service} owner="person" />
      </ul>
      {isForOthers && (
        <p className="pb-2 text-sm">
          {t('common:drives.askAdmin', 'An administrator has to set up {{service}} first.', { service: name })}
        </p>
      )}
      {state === 'connected' && children}
    </>
  )
}
