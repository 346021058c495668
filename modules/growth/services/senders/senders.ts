import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { contactQueries } from '~/shared/customers/contactQueries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { signatureIn } from '~/packages/core/mail/signatureIn'
import { withoutQuote } from '~/packages/core/mail/withoutQuote'
import { spokenName } from '~/packages/core/people/spokenName'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** What the customers' record knows of whoever writes. */
export type CrmSenderContext = {
  id: string
  fullName: string
  leadStatus: string | null
  lifecycleStage: string | null
  ownerId: string | null
  jobTitle: string | null
  phone: string | null
  company: { id: string; name: string } | null
  /** Those that are open. */
  dealsCount: number
}

export type Sender = {
  contact: CrmSenderContext | null
  deals: { id: string; name: string; stage: string; value: number | null; currency: string | null }[]
  isColleague: boolean
  /** The mail waits there as a request for the sales team. */
  intakeId: string | null
  isLogged: boolean
}

type Asked = { email: string; contactId?: string | null; messageId?: string }

const senderQuery = (workspaceId: string, { email, contactId, messageId }: Asked) =>
  queryOptions({
    queryKey: ['mail-sender', workspaceId, contactId ?? email.trim().toLowerCase(), messageId],
    queryFn: async ({ signal }) => {
      const asked = {
        p_workspace_id: workspaceId,
        p_email: email,
        p_contact_id: contactId ?? undefined,
        p_message_id: messageId,
      }
      const { data } = await backendClient.rpc('sender_context', asked).abortSignal(signal).throwOnError()
      return data as unknown as Sender
    },
    enabled: workspaceId !== '' && Boolean(contactId ?? email.trim()),
    staleTime: 30_000,
  })

/** Who writes, of a mail also what became of it with the customers. */
export const useSender = (asked: Asked) => useQuery(senderQuery(useWorkspaceId(), asked))

/** What the customers' record knows of somebody, by their contact there or by their address. */
export const useSenderCrmContext = (email: string, contactId?: string | null) =>
  useQuery({ ...senderQuery(useWorkspaceId(), { email, contactId }), select: ({ contact }: Sender) => contact })

type NewSender = {
  email: string
  name?: string
  company?: string | null
  phone?: string | null
  jobTitle?: string | null
  /** The contact of the address book that stands for them. */
  mailContactId?: string
  /** A mail of theirs, whose signature says more. */
  messageId?: string
}

/** What the signature of a mail tells of its writer. */
async function readSignature({ email, name = '', messageId }: NewSender) {
  if (!messageId) return {}
  const mail = backendClient.from('mail_messages').select('body_text').eq('id', messageId).maybeSingle()
  return signatureIn(withoutQuote((await mail.throwOnError()).data?.body_text ?? ''), { name, email })
}

function useRefresh() {
  const queryClient = useQueryClient()
  return () => {
    for (const list of ['mail-sender', 'mail-contacts', 'timeline', ...contactQueries]) {
      void queryClient.invalidateQueries({ queryKey: [list] })
    }
  }
}

/** Makes a customer of whoever writes, or finds the one who is there already. */
export function useAddSenderToCrm() {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const refresh = useRefresh()
  return useMutation({
    mutationFn: async (sender: NewSender) => {
      if (!workspaceId) throw new Error('No workspace')
      const { email, name, mailContactId } = sender
      const { company, phone, jobTitle } = { ...(await readSignature(sender)), ...sender }
      const asked = {
        p_workspace_id: workspaceId,
        p_email: email,
        p_name: name && spokenName(name, email),
        p_company: company ?? undefined,
        p_phone: phone ?? undefined,
        p_job_title: jobTitle ?? undefined,
        p_mail_contact_id: mailContactId,
      }
      const { data } = await backendClient.rpc('add_sender_to_crm', asked).single().throwOnError()
      return { crmContactId: data.contact_id, linkedExisting: data.linked_existing }
    },
    meta: { failureTitle: t('sender.notAdded', "Couldn't add to CRM") },
    onSettled: refresh,
  })
}

/** Shows a mail in the history of a customer to all who see them. Answers whether it stood there already. */
export function useLogEmailToCrm() {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const refresh = useRefresh()
  return useMutation({
    mutationFn: async ({ messageId, contactId }: { messageId: string; contactId: string }) => {
      if (!workspaceId) throw new Error('No workspace')
      const asked = { p_message_id: messageId, p_contact_id: contactId }
      return { alreadyLogged: (await backendClient.rpc('log_mail_to_crm', asked).throwOnError()).data }
    },
    meta: { failureTitle: t('sender.notLogged', 'The email could not be logged') },
    onSettled: refresh,
  })
}
