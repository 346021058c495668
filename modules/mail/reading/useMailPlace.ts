import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { assistantAddress } from '~/modules/mail/services/assistantAddress'
import { contactsAddress } from '~/modules/mail/services/contactsAddress'
import { tasksAddress } from '~/modules/mail/services/tasksAddress'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { linkedMailbox } from './mail'

export type MailAddress = { mailbox?: string; view?: string; message?: string; q?: string; within?: string }

/** Pages beside which the same folders stand, and lead back to the mail. */
const pagesBeside: Record<string, string> = {
  [contactsAddress]: 'contacts',
  [assistantAddress]: 'assistant',
  [tasksAddress]: 'tasks',
}

/** Where one is in Mail, as the address says: the mailbox, the list, the search and the open message. */
export function useMailPlace() {
  const [address, setAddress] = useSearchParams()
  // The page follows its address a little later. The next key may be pressed before that, and means the message gone to.
  const [ahead, setAhead] = useState<{ of: URLSearchParams; message?: string }>()
  const navigate = useNavigate()
  const beside = pagesBeside[useLocation().pathname]
  const workspaceId = useWorkspaceId()
  const mailboxes = useQuery({ ...ownMailboxesQuery(workspaceId), enabled: workspaceId !== '' })
  const all = mailboxes.data ?? []
  const changed = (now: URLSearchParams, changes: MailAddress) => {
    const next = new URLSearchParams(beside ? '' : now)
    // The assistant belongs to one mailbox.
    const mailbox = now.get('mailbox')
    if (beside === 'assistant' && mailbox) next.set('mailbox', mailbox)
    // From the settings it leads back to the mail.
    next.delete('tab')
    // Another list or search begins in all mail again.
    if ('view' in changes || ('q' in changes && !changes.q)) next.delete('within')
    for (const [name, value] of Object.entries(changes)) {
      if (value) next.set(name, value)
      else next.delete(name)
    }
    return next
  }
  const mailPath = beside ? '/intelligence/mail' : ''
  return {
    mailboxes,
    mailbox: linkedMailbox(address.get('mailbox'), all) ?? all[0],
    view: beside ?? (address.get('view') || 'inbox'),
    query: address.get('q') ?? '',
    /** The search looks through this list alone. */
    isWithin: address.has('within'),
    messageId: ahead?.of === address ? ahead.message : (address.get('message') ?? undefined),
    isComposing: address.has('compose'),
    /** For links. */
    addressOf: (changes: MailAddress) => `${mailPath}?${changed(address, changes)}`,
    go: (changes: MailAddress & { compose?: undefined }, replace = false) => {
      if (beside) return void navigate(`${mailPath}?${changed(address, changes)}`)
      if ('message' in changes) setAhead({ of: address, message: changes.message })
      setAddress((now) => changed(now, changes), { replace })
    },
  }
}

export type MailPlace = ReturnType<typeof useMailPlace>
