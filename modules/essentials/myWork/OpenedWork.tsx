import { Suspense, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { OpenRequest } from '~/modules/work/services/OpenRequest'
import { WithOpenTask } from '~/modules/work/services/WithOpenTask'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { classes } from '~/shared/ui/classes'

const ApprovalSheet = lazyPart(async () => (await import('~/shared/flow/approvals/ApprovalSheet')).ApprovalSheet)
const KeyResultSheet = lazyPart(async () => (await import('~/modules/work/services/KeyResultSheet')).KeyResultSheet)

/** The page with whatever its address names beside it. */
export function OpenedWork({ children }: { children: ReactNode }) {
  const [params, setParams] = useSearchParams()
  const [approval, request, goal] = [params.get('approval'), params.get('request'), params.get('goal')]
  const close = () => setParams({})
  return (
    <WithOpenTask>
      <div
        className={classes(
          'flex min-h-0 min-w-0 flex-1',
          (approval || request || goal) && 'bg-background lg:pe-[440px]',
        )}
      >
        {children}
      </div>
      <Suspense>
        {approval && <ApprovalSheet id={approval} onClose={close} />}
        {request && <OpenRequest id={request} onClose={close} />}
        {goal && <KeyResultSheet id={goal} onClose={close} />}
      </Suspense>
    </WithOpenTask>
  )
}
