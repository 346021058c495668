import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { migrationSupportReportText } from './migration'
import { migrationRequestQuery } from './migrationData'

/** A report about a move for support: filled in with what is known, for the person to add to. */
export function useMigrationReport(migrationId: string) {
  const { t } = useTranslation('migration')
  const [typed, setTyped] = useState<string>()
  const request = useQuery(migrationRequestQuery(migrationId)).data?.[0]
  const text = typed ?? (request ? migrationSupportReportText(request) : '')
  const { mutate, isPending, isSuccess } = useMutation({
    mutationFn: () =>
      callFunction('submit-support-ticket', {
        subject: 'A workspace could not be brought over',
        comment: text,
        type: 'support',
        feedback_type: 'question',
        user_locale: navigator.language,
        session_info: { page_url: location.origin + location.pathname, user_agent: navigator.userAgent },
      }),
    meta: { failureTitle: t('report.failed', 'The report could not be sent') },
  })
  return { text, setText: setTyped, isReady: text.trim() !== '', send: () => mutate(), isPending, isSent: isSuccess }
}
