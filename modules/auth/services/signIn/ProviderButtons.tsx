import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { useAuth } from '~/modules/auth/services/useAuth'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { ProviderLogo } from './ProviderLogo'
import { providersQuery, type Provider } from './providers'
import { isPreviewHost, providerProblem, providerWords } from './providerSignIn'
import { keepSignupBrand, signupBrand } from './signupBrand'

type Props = {
  /** Keeps the way back, before the browser leaves. */
  onLeave: () => void
}

/** The providers that are set up, and the word that leads on to the fields. */
export function ProviderButtons({ onLeave }: Props) {
  const { t } = useTranslation('login')
  const { signInWithGoogle, signInWithMicrosoft, signInWithApple } = useAuth()
  const { data: providers, isError } = useQuery(providersQuery)
  const [starting, setStarting] = useState<Provider>()
  const start = { google: signInWithGoogle, azure: signInWithMicrosoft, apple: signInWithApple }

  const tell = (error: unknown, provider: Provider) => {
    const problem = providerProblem(provider, error, isPreviewHost(location.hostname))
    if (problem) showToast({ kind: 'error', title: wordsOf(t, problem) })
  }
  const leaveFor = async (provider: Provider) => {
    const { inPreview } = providerWords[provider]
    if (inPreview && isPreviewHost(location.hostname)) {
      return showToast({ kind: 'error', title: wordsOf(t, inPreview) })
    }
    setStarting(provider)
    try {
      onLeave()
      keepSignupBrand(signupBrand())
      const { error } = await start[provider]()
      if (error) tell(error, provider)
    } catch (error) {
      tell(error, provider)
    }
    setStarting(undefined)
  }

  if (isError || providers?.length === 0) return null
  return (
    <>
      <div className="grid h-10 auto-cols-auto grid-flow-col gap-2">
        {providers?.map((provider) => (
          <span key={provider} className="grid">
            <Button
              size="lg"
              loading={starting === provider}
              aria-label={t('signInWith', 'Sign in with {{provider}}', { provider: providerWords[provider].name })}
              onClick={() => leaveFor(provider)}
            >
              <ProviderLogo provider={provider} />
              {providerWords[provider].name}
            </Button>
          </span>
        ))}
      </div>
      <p className="flex items-center gap-3 text-sm text-subtle-foreground before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
        {t('or', 'or')}
      </p>
    </>
  )
}
