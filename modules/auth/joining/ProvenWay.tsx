import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { WaysIn } from './WaysIn'

type Props = {
  email: string
  /** Came with the mail of the invitation and nowhere else, so the address is the person's own. It works once. */
  proof: string
  onLeave: () => void
}

/** For whoever opened the invitation from its mail: they need no second one. */
export function ProvenWay({ email, proof, onLeave }: Props) {
  const { t } = useTranslation('invite')
  const signIn = useMutation({
    mutationFn: async () => {
      const { error } = await backendClient.auth.verifyOtp({ token_hash: proof, type: 'invite' })
      if (error) throw error
    },
    meta: { tellsFailure: true },
  })
  if (signIn.isError) return <WaysIn email={email} onLeave={onLeave} />
  return (
    <Button variant="primary" size="lg" autoFocus loading={signIn.isPending} onClick={() => signIn.mutate()}>
      <span className="min-w-0 truncate">{t('continueAs', 'Continue as {{email}}', { email })}</span>
    </Button>
  )
}
