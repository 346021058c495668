import { useState } from 'react'
import { languageOfReader } from '~/packages/core/languages/languageFor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWrittenLanguage } from '~/shared/customers/useWrittenLanguage'
import { showToast } from '~/shared/ui/showToast'
import { hasNamelessLine } from '~/modules/finance/services/lines/documentLine'
import type { ProposalItem } from '~/modules/growth/proposals/proposals'
import type { Sending, Signer } from '~/modules/growth/proposals/proposalsData'

/** By which way a document leaves. */
export type Way = 'email' | 'signature' | 'save'

export type Recipients = {
  way: Way
  signers: Signer[]
  /** Beside the contact. */
  addresses: string[]
  message: string
  /** In which they are written to, where somebody has chosen one. */
  language?: string
}

/** Who gets it in any case. The address is not there yet while it is looked up. */
export type GivenContact = {
  id: string
  name: string
  email: string | null | undefined
  preferred_language?: string | null
} | null

type Given = { hasContent: boolean; items?: ProposalItem[]; contact: GivenContact }

/** Whom a document goes to and how, and what still stands in the way. The reader is who gets it in any case, by their address. */
export function useSending(first: Way = 'email', addresses: string[] = [], reader?: string | null) {
  const { t } = useTranslation('proposals')
  const { isAdmin, loading } = useUserRole()
  const [to, setTo] = useState<Recipients>({ way: first, signers: [], addresses, message: '' })
  /** What is wrong with whom it goes to; stands with their addresses. */
  const [problem, setProblem] = useState<{ words: string; isNobody?: boolean }>()
  const written = to.signers.flatMap(({ name, email }) =>
    email.trim() ? [{ name: name.trim() || email.trim(), email: email.trim() }] : [],
  )

  /** Tells what is missing; true once nothing is. */
  function isReady(send: boolean, { hasContent, items = [], contact }: Given): boolean {
    const refuse = (title: string, kind: 'error' | 'info' = 'error') => {
      showToast({ kind, title })
      return false
    }
    const refuseAddresses = (words: string, isNobody = false) => {
      setProblem({ words, isNobody })
      return false
    }
    setProblem(undefined)
    if (!hasContent) {
      return refuse(t('nothingToSend', 'Nothing to send. Add line items or attach terms first.'))
    }
    if (!send) return true
    if (hasNamelessLine(items)) return refuse(t('sayWhat', 'Say what is sold'))
    if (loading) return refuse(t('checkingPermissions', 'Checking permissions…'), 'info')
    if (to.way === 'signature') {
      if (!isAdmin) return refuse(t('adminOnlySend', 'Only admins can send documents for signature.'))
      if (written.length === 0) return refuseAddresses(t('signerRequired', 'Add at least one signer first.'))
    } else if (!contact?.email && to.addresses.length === 0) {
      return refuseAddresses(
        contact
          ? t('addressRequired', 'Enter an email address, or add one to the contact')
          : t(
              'recipientRequired',
              'This deal has no contact — add one or enter a signer email so the quote can be sent.',
            ),
        true,
      )
    }
    const addresses = to.way === 'signature' ? written.map(({ email }) => email) : to.addresses
    const wrong = addresses.find((address) => !isEmail(address))
    return !wrong || refuseAddresses(t('wrongAddress', '“{{address}}” is not an email address', { address: wrong }))
  }

  const [other] = to.way === 'signature' ? written.map(({ email }) => email) : to.addresses
  const known = useWrittenLanguage(to.way === 'signature' ? other : reader || other)
  const languageOf = (contact: GivenContact) => languageOfReader(to.language || contact?.preferred_language || known)
  const sending = (contact: GivenContact): Omit<Sending, 'id' | 'html'> => ({
    language: languageOf(contact),
    personalMessage: to.message.trim() || undefined,
    ...(to.way === 'signature' ? { signers: written } : { additionalRecipients: to.addresses }),
  })
  return {
    to,
    /** Ends by itself once the contact has an address. */
    problemWith: (contact: GivenContact) => (problem?.isNobody && contact?.email ? undefined : problem?.words),
    change: (part: Partial<Recipients>) => {
      setProblem(undefined)
      setTo((before) => ({ ...before, ...part }))
    },
    isReady,
    languageOf,
    sending,
    isAdmin,
  }
}

export type SendingControl = ReturnType<typeof useSending>
