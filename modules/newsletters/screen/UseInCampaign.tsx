import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { keepMailPicture } from '~/modules/newsletters/content/keepMailPicture'
import { mailBody } from '~/modules/newsletters/content/mailHtml'
import { forReaders } from '~/modules/newsletters/content/mailPictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useNewsletter } from './newsletterEditor'

type Props = { designId: string; name: string; workspaceId: string; session: Saving }

/** Makes a draft of a campaign out of the mail, where its readers are chosen. Whoever came from a draft brings it the newest design. */
export function UseInCampaign({ designId, name, workspaceId, session }: Props) {
  const { t } = useTranslation('newsletter')
  const mail = useNewsletter()
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const [newId] = useState(() => crypto.randomUUID())
  const [search] = useSearchParams()
  const origin = search.get('campaign')
  const [subjectBefore] = useState(() => mail.read().facts.subject)
  const make = useMutation({
    mutationFn: async () => {
      await session.saveDocument('autosave')
      const now = await forReaders(mail.read(), keepMailPicture(workspaceId))
      const subject = now.facts.subject.trim()
      const design = { html_content: mailBody(now), design_id: designId, plain_text: now.facts.ownText ?? null }
      if (origin) {
        // A subject that somebody wrote there stays, unless another one was written here.
        const changed = { ...design, ...(now.facts.subject !== subjectBefore && { subject: subject || null }) }
        const drafts = backendClient.from('hub_email_campaigns').update(changed).eq('id', origin)
        const { data } = await drafts.match({ workspace_id: workspaceId, status: 'draft' }).select('id').throwOnError()
        if (data.length > 0) return origin
      }
      const row = { ...design, id: newId, workspace_id: workspaceId, name, subject: subject || null }
      await backendClient.from('hub_email_campaigns').upsert(row).throwOnError()
      return newId
    },
    meta: { failureTitle: t('campaign.failed', 'The campaign could not be created') },
    onSuccess: async (id) => {
      // The composer begins with what it reads first.
      queryClient.removeQueries({ queryKey: ['email-campaigns'] })
      await navigate(`/marketing/campaigns/${id}/edit`)
    },
  })
  if (!canAccess('marketing', 'contribute')) return null
  const label = origin ? t('campaign.update', 'Back to the campaign') : t('campaign.use', 'Use in a campaign')
  return (
    <>
      <span className="max-md:hidden">
        <Button variant="primary" loading={make.isPending} onClick={() => make.mutate()}>
          {label}
        </Button>
      </span>
      <span className="md:hidden">
        <IconButton icon={Send} label={label} disabled={make.isPending} onClick={() => make.mutate()} />
      </span>
    </>
  )
}
