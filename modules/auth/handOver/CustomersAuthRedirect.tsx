import { CircleAlert, LoaderCircle } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'

/** The old entry of Customers, which saved links still name: leads on to the module, or to the way in. */
export function CustomersAuthRedirect() {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const [problem, setProblem] = useState<string>()
  useEffect(() => {
    const leadOn = async () => {
      const { data, error } = await backendClient.auth.getSession()
      if (error) throw error
      await navigate(data.session?.user ? '/customers' : '/auth/login', { replace: true })
    }
    leadOn().catch((error: unknown) => setProblem(errorMessageOf(error, 'Authentication check failed')))
  }, [navigate])
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-4 bg-background px-4 text-center">
      {problem === undefined ? (
        <output className="flex items-center gap-2 text-sm text-muted-foreground">
          <LoaderCircle size={16} className="animate-spin" aria-hidden />
          {t('loading.redirecting', 'Redirecting...')}
        </output>
      ) : (
        <>
          <CircleAlert size={32} className="text-red-text" aria-hidden />
          <h1 className="heading text-xl">{t('i18n.authenticationError', 'Authentication Error')}</h1>
          <p role="alert" className="text-sm text-muted-foreground">
            {problem}
          </p>
          <Button variant="primary" onClick={() => void navigate('/auth/login', { replace: true })}>
            {t('i18n.goToSignIn', 'Go to Sign In')}
          </Button>
        </>
      )}
    </main>
  )
}
