/*
 * Receives people coming back from an outside service and completes or reports the connection. The
 * answer is read from the address once and offered first to the window that opened this one. If
 * that window was not told, a code is exchanged here and the page moves on to the address the
 * exchange returns. A refusal, a missing answer or a failed exchange ends in a card with a way
 * back.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { connectionAnswerIn, finishConnection, tellOpener } from './connectionAnswer'
import { hasAsked, rememberedPlace } from '~/packages/core/connections/returnPlace'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'

/** "google-drive" is Google Drive. */
const nameOf = (provider: string) =>
  provider.replace(/(^|-)([a-z])/g, (_, dash, letter) => (dash && ' ') + letter.toUpperCase())

/** Where an outside service sends people back to, once they have let us in or have not. */
export function IntegrationCallbackScreen({ provider }: { provider: string }) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [answer] = useState(() => connectionAnswerIn(query))
  // Telling the opener is a side effect, kept in a state initialiser so that later renders do not
  // repeat it.
  const [isTold] = useState(() => answer !== undefined && tellOpener(provider, answer))
  // Stays undefined once the opener was told, which keeps the query below disabled: a code must
  // not be exchanged here as well.
  const code = !isTold && answer && 'code' in answer ? answer : undefined
  const connection = useQuery({
    queryKey: ['finish-connection', provider, code?.state],
    queryFn: () => finishConnection(provider, code?.code ?? '', code?.state ?? ''),
    enabled: code !== undefined,
    // A code is good for one exchange.
    retry: false,
    staleTime: 'static',
  })
  const next = connection.data
  // Replacing leaves this page out of the history, so the back button does not return to a code
  // that was already used.
  useEffect(() => {
    if (next) location.replace(next)
  }, [next])

  const service = nameOf(provider)
  const refusal = answer && 'error' in answer ? answer.error : undefined
  // A failed exchange explains itself. The refusal text from the address is used only if hasAsked
  // accepts the state; otherwise the general text stands in.
  const reason = connection.isError ? failureText(connection.error) : hasAsked(query.get('state')) && refusal
  // Without a code there was a refusal or no answer at all. When the opener was told, the progress
  // view below stays instead.
  if (!isTold && (!code || connection.isError)) {
    return (
      <BrandedAuthCard
        title={t('connection.failed', '{{service}} is not connected', { service })}
        text={
          refusal === 'access_denied'
            ? t('connection.refused', 'You did not agree at {{service}}, so nothing has changed.', { service })
            : reason || t('connection.failedWhy', 'The connection could not be completed. Start again.')
        }
      >
        <Button variant="primary" size="lg" autoFocus onClick={() => void navigate(rememberedPlace())}>
          {t('connection.back', 'Back to Zorvex')}
        </Button>
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard title={t('connection.finishing', 'Connecting {{service}}', { service })}>
      <Progress label={t('pleaseWait', 'Please wait...')} />
    </BrandedAuthCard>
  )
}
