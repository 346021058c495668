import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { useState } from 'react'
import { useEntityById } from '~/shared/customers/useEntityById'
import { useWrittenLanguage } from '~/shared/customers/useWrittenLanguage'
import { useDeal } from '~/shared/customers/useDeal'
import { writeMail } from '~/shared/mail/writeMail'
import { ticketAddress } from '~/shared/tickets/ticket'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { useCaller } from '~/shared/records/useCaller'
import { CopyField } from '~/shared/sharing/CopyField'
import { linkSecretQuery } from '~/shared/sharing/linkSecret'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { Day } from '~/shared/ui/Day'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'

type Place = { column: 'deal_id' | 'contact_id'; id: string }

const intakeLinksQuery = ({ column, id }: Place) =>
  queryOptions({
    queryKey: ['intake-links', column, id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('intake_links')
        .select('id, created_at, expires_at, ticket_id')
        .eq(column, id)
        .order('created_at', { ascending: false })
        .limit(20)
        .abortSignal(signal)
        .throwOnError()
      // One that nobody has answered is handed on again, as long as it lasts.
      const isOpen = ({ ticket_id, expires_at }: (typeof data)[number]) =>
        !ticket_id && Date.parse(expires_at ?? '') > Date.now()
      return data.map((link) => ({ ...link, isOpen: isOpen(link) }))
    },
  })

/** Links by which this customer describes a job, and what came of them. */
function JobRequests({ place, mail }: { place: Place; mail: Parameters<typeof writeMail>[0] }) {
  const { t } = useTranslation('intake')
  const canEdit = useModuleAccess().canAccess('crm', 'contribute')
  const { data: links = [] } = useQuery(intakeLinksQuery(place))
  const [isSending, setSending] = useState(false)
  if (links.length === 0 && !canEdit) return null
  return (
    <SideCard
      title={t('requests', 'Job requests')}
      add={
        canEdit
          ? { label: t('sendLink', 'Send the link “Describe your job”'), onClick: () => setSending(true) }
          : undefined
      }
    >
      {links.slice(0, 5).map(({ id, created_at, ticket_id }) => (
        <p key={id} className="mt-1 flex items-center gap-2 py-1 text-sm pointer-coarse:py-2.5">
          <span className="flex-1">
            <Day value={created_at} />
          </span>
          {ticket_id ? (
            <TextLink to={ticketAddress(ticket_id)}>{t('answered', 'Answered')}</TextLink>
          ) : (
            <span className="text-muted-foreground">{t('waiting', 'Waiting')}</span>
          )}
        </p>
      ))}
      {isSending && <JobLinkDialog place={place} mail={mail} onClose={() => setSending(false)} />}
    </SideCard>
  )
}

type DialogProps = { place: Place; mail: Parameters<typeof writeMail>[0]; onClose: () => void }

/** The link, to be copied or mailed. */
function JobLinkDialog({ place, mail, onClose }: DialogProps) {
  const { t } = useTranslation('intake')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const { data: links = [] } = useQuery(intakeLinksQuery(place))
  const open = links.find(({ isOpen }) => isOpen)
  const secret = useQuery({ ...linkSecretQuery('intake', open?.id ?? ''), enabled: Boolean(open) })
  const create = useMutation({
    mutationFn: async () => {
      const idOf = (column: Place['column']) => (place.column === column ? place.id : null)
      const row = { workspace_id: caller().workspaceId, deal_id: idOf('deal_id'), contact_id: idOf('contact_id') }
      await backendClient.from('intake_links').insert(row).select('id').single().throwOnError()
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['intake-links'] }),
    meta: { failureTitle: t('noLink', 'The link could not be created') },
  })
  const { letter } = useLetter(useWrittenLanguage(mail?.to))
  const write = (address: string) => {
    if (!letter) return
    const title = letter.t('letters:job.title', 'Tell us what you need done')
    const words = letter.t('letters:job.text', 'Tell us what is to be done, and add photos if you have some:')
    const link = `<a href="${escapeMarkup(address)}">${escapeMarkup(title)}</a>`
    writeMail({ ...mail, subject: title, body: `<p>${escapeMarkup(words)}</p><p>${link}</p>` })
    onClose()
  }
  return (
    <Dialog title={t('title', 'Tell us what you need done')} onClose={onClose}>
      <p className="mb-4 text-sm text-muted-foreground">
        {t(
          'linkText',
          'Your customer writes what is to be done and adds photos. The answer becomes a ticket here. The link works for 30 days.',
        )}
      </p>
      {open ? (
        <QueryView query={secret} size="panel">
          {(token) => {
            const address = `${getAppOrigin()}/p/job/${token}`
            return (
              <div className="grid gap-4">
                <CopyField label={t('link', 'Link')} value={address} />
                <div>
                  <Button variant="primary" icon={Mail} loading={!letter} onClick={() => write(address)}>
                    {t('writeMail', 'Write an email')}
                  </Button>
                </div>
              </div>
            )
          }}
        </QueryView>
      ) : (
        <Button variant="primary" loading={create.isPending} onClick={() => create.mutate()}>
          {t('makeLink', 'Create link')}
        </Button>
      )}
    </Dialog>
  )
}

export function DealJobRequests({ recordId }: PartProps) {
  const { data: deal } = useDeal(recordId)
  const mail = { to: deal?.contact?.email ?? undefined, dealId: recordId }
  return <JobRequests place={{ column: 'deal_id', id: recordId }} mail={mail} />
}

export function ContactJobRequests({ recordId }: PartProps) {
  const { data: contact } = useEntityById('contact', recordId)
  const mail = { to: contact?.sublabel, name: contact?.label, contactId: recordId }
  return <JobRequests place={{ column: 'contact_id', id: recordId }} mail={mail} />
}
