import { Suspense, useEffect } from 'react'
import { askedMail } from '~/modules/mail/services/writeMail'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { PartProps } from '~/shared/nav/feature'
import { useObservable } from '~/shared/editor/observable'
import { openMailOf } from './keptMails'

const OpenMail = lazyPart(() => import('./OpenMail').then((file) => file.OpenMail))

/** Keeps the mail that is being written in view, whatever page is opened. Nothing is loaded before there is one. */
export function MailDock({ recordId: workspaceId }: PartProps) {
  const asked = useObservable(askedMail)
  useEffect(() => {
    if (askedMail.get()?.workspaceId !== workspaceId) askedMail.set(openMailOf(workspaceId))
  }, [workspaceId])
  if (asked?.workspaceId !== workspaceId) return null
  return (
    <Suspense fallback={null}>
      <OpenMail key={asked.id} asked={asked} />
    </Suspense>
  )
}
