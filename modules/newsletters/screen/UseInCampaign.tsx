import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { mailBody } from '~/modules/newsletters/content/mailHtml'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { Button } from '~/shared/ui/Button'
import { useNewsletter } from './newsletterEditor'

type Props = { name: string; workspaceId: string; session: Saving }

/** Makes a draft of a campaign out of the mail, where its readers are chosen. */
export function UseInCampaign({ name, workspaceId, session }: Props) {
  const { t } = useTranslation('newsletter')
  const mail = useNewsletter()
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const [id] = useState(() => crypto.randomUUID())
  const make = useMutation({
    mutationFn: async () => {
      await session.saveDocument('autosave')
      const now = mail.read()
      const subject = now.facts.subject.trim()
      const row = { id, workspace_id: workspaceId, name, subject: subject || null, html_content: mailBody(now) }
      await backendClient.from('hub_email_campaigns').upsert(row).throwOnError()
    },
    meta: { failureTitle: t('campaign.failed', 'The campaign could not be created') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['email-campaigns'] })
      await navigate(`/marketing/campaigns/${id}/edit`)
    },
  })
  if (!canAccess('marketing', 'contribute')) return null
  return (
    <Button variant="primary" loading={make.isPending} onClick={() => make.mutate()}>
      {t('campaign.use', 'Use in a campaign')}
    </Button>
  )
}
