import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmailField } from '~/modules/auth/services/frame/EmailField'
import { isEmail } from '~/packages/core/people/isEmail'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { useTypedEmail } from '~/modules/auth/services/frame/RoadLink'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { linkProblem, sendWelcomeMagicLink } from './welcomeLink'
import { useBrandConfig } from '~/packages/core/brand/useBrandConfig'
import { Button } from '~/shared/ui/Button'

type Props = {
  brand: string
  /** The page that the person asked for. */
  wanted: string | null
  /** What the brand writes on the button. */
  action?: string
  onSent: (email: string) => void
}

/** Signs in, or up, with nothing but an address. */
export function WelcomeLinkForm({ brand, wanted, action, onSent }: Props) {
  const { t } = useTranslation('login')
  const [email, setEmail] = useState(useTypedEmail())
  const { name } = useBrandConfig(brand).config
  const send = useMutation({
    mutationFn: () => sendWelcomeMagicLink(email.trim(), brand, wanted),
    meta: { tellsFailure: true },
    onSuccess: () => onSent(email.trim()),
  })
  const problem = send.error && linkProblem(send.error)

  const missing = t('common:welcome.login.form.enterEmail', 'Enter the address you use with {{brand}}', {
    brand: name,
  })

  return (
    <RoadForm isReady={isEmail(email)} onSubmit={() => send.mutate()}>
      {(isTried) => (
        <>
          <EmailField value={email} onChange={setEmail} isTried={isTried} missing={missing} autoFocus />
          <Button type="submit" variant="primary" size="lg" loading={send.isPending}>
            {action || t('link.send', 'Email me a link')}
          </Button>
          <FormProblem text={problem ? wordsOf(t, problem, { brand: name }) : undefined} />
        </>
      )}
    </RoadForm>
  )
}
