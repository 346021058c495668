import type { ReactNode } from 'react'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { useConnection } from '~/shared/connections/useConnection'
import { Skeleton } from '~/shared/ui/Skeleton'

type Props = { service: string; children: ReactNode }

/** The first step: the person's own account at another wiki. What it may read there can be chosen once it stands. */
export function WikiConnection({ service, children }: Props) {
  const { state, service: offered } = useConnection(service)
  if (state === 'loading' || !offered) return <Skeleton size="panel" />
  return (
    <>
      <ul>
        <ConnectionRow service={service} owner="person" />
      </ul>
      {state === 'connected' && children}
    </>
  )
}
