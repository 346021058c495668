import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { AddressRow } from './AddressRow'
import type { MailContact } from './composedMail'
import { addressRows, type useAddressRows } from './useAddressRows'

type Props = {
  people: ReturnType<typeof useAddressRows>
  contacts: MailContact[]
  onSearch?: (text: string) => void
  isFolded: boolean
}

/** To, and once they are wanted Cc and Bcc. */
export function AddressRows({ people, contacts, onSearch, isFolded }: Props) {
  const { t } = useTranslation('writing')
  const labels = { to: t('composer.to', 'To'), cc: t('composer.cc', 'Cc'), bcc: t('composer.bcc', 'Bcc') }
  return addressRows
    .filter((row) => people.shown.includes(row))
    .map((row) => (
      <AddressRow
        key={row}
        label={labels[row]}
        {...people.fieldOf(row)}
        contacts={contacts}
        onSearch={onSearch}
        autoFocus={row !== 'to' || (people.addresses.to.length === 0 && !isFolded)}
      >
        {row === 'to' &&
          addressRows
            .filter((other) => !people.shown.includes(other))
            .map((other) => (
              <Button key={other} size="xs" variant="ghost" onClick={() => people.show(other)}>
                {labels[other]}
              </Button>
            ))}
      </AddressRow>
    ))
}
