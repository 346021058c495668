/*
 * Lists the business addresses registered for a workspace with their country, kind and status, and
 * opens a dialog to add another. The list comes from a query, the dialog's visibility from local
 * state, and the profile is passed on to prefill the dialog. When there are no addresses, or they
 * are still loading, just the button is shown.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { businessAddressesQuery } from './businessProfileData'

/**
 * The dynamic import lets the dialog's code be loaded apart from this list. The then picks the
 * named export, as the module has no default one.
 */
const AddressDialog = nextPart(() => import('./AddressDialog').then((file) => file.AddressDialog))

/** The addresses that countries have asked for, and what they said. */
export function BusinessAddresses({ profile }: { profile: Partial<BusinessProfile> }) {
  const { t, i18n } = useTranslation('phone')
  const { data: addresses = [] } = useQuery(businessAddressesQuery(useWorkspaceId()))
  // The dialog is mounted only while this is true, so each opening starts a fresh form from the
  // profile instead of showing what was typed before.
  const [isAdding, setAdding] = useState(false)
  // Indexed by the number_type of a row. A type that isn't listed gives undefined, which React
  // renders as nothing after the dot.
  const kinds: Record<string, string | undefined> = {
    local: t('calls:numbers.local', 'Local'),
    mobile: t('calls:numbers.mobile', 'Mobile'),
    tollfree: t('calls:numbers.tollfree', 'Toll-free'),
  }
  // Names countries in the user's language: 'NO' becomes Norway in English. The code must be well
  // formed, because of() throws a RangeError for a malformed one.
  const countries = new Intl.DisplayNames(i18n.language, { type: 'region' })
  return (
    <FormSection
      columns={1}
      title={t('addresses.title', 'Addresses for numbers')}
      text={t('addresses.text', 'Some countries ask where a company is before it can have numbers there')}
    >
      {addresses.length > 0 && (
        <ul className="divide-y border-y text-sm">
          {addresses.map(({ id, country_code, number_type, address, status }) => (
            <li key={id} className="flex items-center gap-3 py-2.5">
              <span className="min-w-0 flex-1">
                <span className="block font-medium">
                  {countries.of(country_code)} · {kinds[number_type]}
                </span>
                <span className="block truncate text-muted-foreground">{address}</span>
              </span>
              <StatusBadge status={status} />
            </li>
          ))}
        </ul>
      )}
      <div>
        <Button icon={Plus} onClick={() => setAdding(true)}>
          {t('addresses.add', 'Add address')}
        </Button>
      </div>
      {isAdding && <AddressDialog profile={profile} onClose={() => setAdding(false)} />}
    </FormSection>
  )
}
