import { Suspense, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { OpenRequest } from '~/modules/work/services/OpenRequest'
import { WithOpenTask } from '~/modules/work/services/WithOpenTask'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { classes } from '~/shared/ui/classes'

const sheets = {
  approval: lazyPart(async () => (await import('~/shared/flow/approvals/ApprovalSheet')).ApprovalSheet),
  request: OpenRequest,
  goal: lazyPart(async () => (await import('~/modules/work/services/KeyResultSheet')).KeyResultSheet),
}
const kinds = ['approval', 'request', 'goal'] as const

/** The page with whatever its address names beside it. */
export function OpenedWork({ children }: { children: ReactNode }) {
  const [params, setParams] = useSearchParams()
  const kind = kinds.find((name) => params.has(name))
  const Sheet = kind && sheets[kind]
  return (
    <WithOpenTask>
      <div className={classes('flex min-h-0 min-w-0 flex-1', kind && 'bg-background lg:pe-[440px]')}>{children}</div>
      {Sheet && (
        <Suspense>
          <Sheet id={params.get(kind) ?? ''} onClose={() => setParams({})} />
        </Suspense>
      )}
    </WithOpenTask>
  )
}
