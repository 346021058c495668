import { useEffect } from 'react'
import { askedMail } from '~/shared/mail/writeMail'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import type { PartProps } from '~/shared/nav/feature'
import { useObservable } from '~/shared/editor/observable'
import { openMailOf } from './keptMails'

const OpenMail = promptPart(() => {
  // The field for the text is fetched along with the rest, not after it.
  void import('~/shared/writing/TextEditor').catch(() => undefined)
  return import('./OpenMail').then((file) => file.OpenMail)
})

/** Keeps the mail that is being written in view, whatever page is opened. Nothing is loaded before there is one. */
export function MailDock({ recordId: workspaceId }: PartProps) {
  const asked = useObservable(askedMail)
  const { isWithoutWorkspace } = useCurrentWorkspace()
  useEffect(() => {
    if (askedMail.get()?.workspaceId !== workspaceId) askedMail.set(openMailOf(workspaceId))
  }, [workspaceId])
  // Whoever was removed meanwhile has nothing to send it with.
  return !isWithoutWorkspace && asked?.workspaceId === workspaceId && <OpenMail key={asked.id} asked={asked} />
}
