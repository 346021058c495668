import { getAuthCallbackOrigin } from '~/packages/core/hosts/platformAddress'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'

type Signer = { name: string; email: string }

const callback = () => `${getAuthCallbackOrigin()}/auth/callback`

/** Noted at a new account, so that it remembers the agreement it came from. */
const factsOf = ({ name }: Signer, agreementId: string) => ({
  full_name: name,
  created_from_signing: true,
  source_agreement_id: agreementId,
})

type Wish = { intent: 'signin' } | { intent: 'signup'; agreementId: string }

/** Mails a link that signs in. Without one it fails with the reason. */
export async function mailSignInLink(signer: Signer, wish: Wish, failed: string): Promise<void> {
  const answer = await callAsVisitor<{ sent?: boolean; error?: string }>('/functions/v1/signup-magic-link', {
    email: signer.email,
    redirectTo: callback(),
    intent: wish.intent,
    ...(wish.intent === 'signup' && { userMetadata: factsOf(signer, wish.agreementId) }),
  })
  if (!answer.sent) throw new Error(answer.error || failed)
}

export const signUpWithPassword = (signer: Signer, agreementId: string, password: string) =>
  callAsVisitor<{ id?: string }>(`/auth/v1/signup?redirect_to=${encodeURIComponent(callback())}`, {
    email: signer.email,
    password,
    data: factsOf(signer, agreementId),
  })
