import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadButton } from '~/modules/auth/services/frame/RoadLink'
import { connectionAnswerIn, finishConnection, tellOpener } from './connectionAnswer'
import { Progress } from '~/shared/ui/Progress'

const names: Record<string, string | undefined> = { microsoft: 'Microsoft', google: 'Google' }

/** Where an outside service sends people back to, once they have let us in or have not. */
export function IntegrationCallbackScreen({ provider }: { provider: string }) {
  const { t } = useTranslation('common')
  const [query] = useSearchParams()
  const [answer] = useState(() => connectionAnswerIn(query))
  const [isTold] = useState(() => answer !== undefined && tellOpener(provider, answer))
  const code = !isTold && answer && 'code' in answer ? answer : undefined
  const connection = useQuery({
    queryKey: ['finish-connection', provider, code?.state],
    queryFn: () => finishConnection(provider, code?.code ?? '', code?.state ?? ''),
    enabled: code !== undefined,
    // A code is good for one exchange.
    retry: false,
    staleTime: Infinity,
  })
  const next = connection.data
  useEffect(() => {
    if (next) location.replace(next)
  }, [next])

  const service = names[provider] ?? provider
  if (!isTold && (!code || connection.isError)) {
    return (
      <BrandedAuthCard
        title={t('connection.failed', '{{service}} is not connected', { service })}
        text={
          answer && 'error' in answer
            ? answer.error
            : t('connection.failedWhy', 'The connection could not be completed. Start again.')
        }
      >
        <RoadButton to="/home">{t('connection.back', 'Back to Zorvex')}</RoadButton>
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard title={t('connection.finishing', 'Connecting {{service}}', { service })}>
      <Progress label={t('pleaseWait', 'Please wait...')} />
    </BrandedAuthCard>
  )
}
