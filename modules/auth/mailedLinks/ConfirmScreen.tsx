import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { previewVariant } from '~/modules/auth/services/flows/flowDecision'
import { FlowProvider } from '~/modules/auth/services/flows/FlowProvider'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { offlineText } from '~/modules/auth/services/signIn/signInFailure'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { ConfirmDone, ConfirmQuestion, useConfirmCopy } from './ConfirmCards'
import { confirmLinkIn, spendConfirmLink } from './confirmLink'
import { UselessLink } from './UselessLink'

/** Where mailed links lead. Only the button uses the link up: mail programs open links by themselves. */
export function ConfirmScreen() {
  const [query] = useSearchParams()
  return (
    <FlowProvider>
      <Confirmation isPreview={previewVariant('/auth/confirm', query) !== undefined} />
    </FlowProvider>
  )
}

/** A preview shows the texts of a flow, and spends no link. */
function Confirmation({ isPreview }: { isPreview: boolean }) {
  const { t } = useTranslation('login')
  const link = confirmLinkIn(useSearchParams()[0])
  const { say } = useConfirmCopy(link)
  const { mutate, error, isPending, isSuccess } = useMutation({
    mutationFn: async () => {
      if (!isPreview) await spendConfirmLink(link)
    },
    meta: { tellsFailure: true },
  })
  const isOffline = isNetworkFailure(error)
  if (isSuccess && isPreview) return <ConfirmDone link={link} />
  if (isSuccess) return <Onward wanted={link.destination} message={say('successHeadline', '')} />
  if (error && !isOffline) return <UselessLink link={link} reason={error.message} />
  const problem = isOffline ? wordsOf(t, offlineText) : undefined
  return <ConfirmQuestion link={link} isPending={isPending} problem={problem} onConfirm={() => mutate()} />
}
