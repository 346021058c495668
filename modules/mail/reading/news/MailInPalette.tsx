import { useQuery } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { use } from 'react'
import { addressOfMail } from '~/shared/mail/addressOfMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { PaletteOffers, usePaletteOffer } from '~/shared/nav/paletteOffers'
import { useSettled } from '~/shared/ui/useSettled'
import { foundMailQuery } from './newMailData'

/** Finds mail from the search over everything. */
export function MailInPalette() {
  const { t } = useTranslation('comms')
  const words = useSettled(use(PaletteOffers).query.trim())
  const { data: found = [] } = useQuery(foundMailQuery(useWorkspaceId(), words))
  usePaletteOffer({
    heading: t('mailTitle', 'Mail'),
    items: found.map(({ id, mailbox_id, subject, from_name, from_address }) => ({
      id,
      label: subject || t('noSubject', '(no subject)'),
      note: from_name ?? from_address ?? undefined,
      icon: Mail,
      href: addressOfMail(mailbox_id, id),
    })),
  })
  return null
}
