import { Suspense, useEffect, type ReactNode } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { classes } from '~/shared/ui/classes'
import { useOpenTask } from './useOpenTask'

const TaskSheet = lazyWithRetry(async () => (await import('./TaskSheet')).TaskSheet)

/** A page with the task that its address names beside it; the page keeps all of its columns in sight. */
export function WithOpenTask({ children }: { children: ReactNode }) {
  const { openId, close } = useOpenTask()
  useEffect(() => TaskSheet.preload(), [])
  return (
    <div className={classes('flex min-h-0 min-w-0 flex-1', openId && 'bg-background lg:pe-[440px]')}>
      {children}
      {openId && (
        <Suspense>
          <TaskSheet id={openId} onClose={close} />
        </Suspense>
      )}
    </div>
  )
}
