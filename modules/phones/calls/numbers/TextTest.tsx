/*
 * Sends a test SMS from one number to a telephone typed in by the user, and then offers a link to
 * the conversation. The raw text lives in state, and the number to send to is derived from it on
 * each render with the workspace's country as context. That derived value both enables the button
 * and is what the mutation receives. The link comes from the mutation's own result, so no further
 * state is kept for it.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { outsideNumber } from '~/modules/phones/calls/ringGroups/ringGroup'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { callFunction } from '~/packages/db/callFunction'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { showToast } from '~/shared/ui/showToast'

/** Texts somebody's own telephone, so that they can write back and read what the AI answers. */
export function TextTest({ numberId }: { numberId: string }) {
  const { t } = useTranslation('phone')
  const homeCountry = countryOfWorkspace(useCurrentWorkspace().currentWorkspace)
  const [typed, setTyped] = useState('')
  // Derived instead of stored, so it can't drift from the text in the field. As long as it is
  // falsy the button stays disabled.
  const to = outsideNumber(typed, homeCountry)
  const send = useMutation({
    mutationFn: (number: string) => callFunction('initiate-ai-sms-test', { phoneNumberId: numberId, to: number }),
    onSuccess: () => showToast({ title: t('phoneConfig.testSent', 'Test SMS sent. Reply to it') }),
    meta: { failureTitle: t('phoneConfig.testNotSent', 'The test SMS could not be sent') },
  })
  return (
    <>
      <form
        className="flex items-end gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page, losing the
          // typed number and the link.
          event.preventDefault()
          // Sends the derived number, not the raw text; the check also narrows its type for
          // mutate.
          if (to) send.mutate(to)
        }}
      >
        <div className="min-w-0 flex-1">
          <PhoneField label={t('phoneConfig.yourMobile', 'Your mobile number')} value={typed} onChange={setTyped} />
        </div>
        <Button type="submit" disabled={!to} loading={send.isPending}>
          {t('phoneConfig.sendTest', 'Send a test SMS')}
        </Button>
      </form>
      {send.data?.threadId && (
        <TextLink size="sm" to={`/intelligence/text?thread=${send.data.threadId}`}>
          {t('phoneConfig.openTest', 'Read the conversation')}
        </TextLink>
      )}
    </>
  )
}
