import { useQuery } from '@tanstack/react-query'
import { fromLocation, siteTypes } from '~/modules/people/safety/safety'
import { locationsQuery, type Site } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { countryCode, countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Combobox } from '~/shared/ui/Combobox'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'

/** A place where people work. One of the workspace's own places fills in what it knows. */
export function SiteDialog({ site, onClose }: { site?: Site; onClose: () => void }) {
  const { t, i18n } = useTranslation('safety')
  const { data: locations = [] } = useQuery(locationsQuery(useWorkspaceId()))
  const { save } = useRows('plotvex_sites')
  const home = countryOfWorkspace(useCurrentWorkspace().currentWorkspace) ?? ''
  const form = useForm(
    {
      name: site?.name ?? '',
      site_type: site?.site_type ?? 'office',
      location_id: site?.location_id ?? null,
      entity_id: site?.entity_id ?? null,
      address: site?.address ?? '',
      city: site?.city ?? '',
      state: site?.state ?? '',
      country: site ? (site.country ?? '') : home,
    },
    ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }),
  )
  const { values, field, change } = form
  const pick = (id: string) => {
    const location = locations.find((one) => one.id === id)
    // The country that stands there by itself gives way to that of the place.
    const typed = !site && values.country === home ? { ...values, country: '' } : values
    const known = location && fromLocation(typed, location)
    change({
      location_id: location?.id ?? null,
      ...(known && { ...known, name: values.name || location.name, country: known.country || values.country }),
    })
  }
  return (
    <RecordForm
      edited={site}
      title={t('site.new', 'New Site')}
      action={t('site.create', 'Create site')}
      form={form}
      onSave={(id) =>
        save.mutateAsync({
          row: { ...writtenValues(values), name: values.name.trim(), site_type: values.site_type, id },
        })
      }
      onClose={onClose}
    >
      {locations.length > 0 && (
        <Select
          label={t('site.location', 'Place of work')}
          options={[
            { value: '_none', label: t('site.noLocation', 'None of ours') },
            ...locations.map(({ id, name }) => ({ value: id, label: name })),
          ]}
          value={values.location_id ?? '_none'}
          onChange={pick}
        />
      )}
      <TextField {...field('name')} required label={t('name', 'Name')} />
      <Select {...field('site_type')} label={t('site.kind', 'Kind')} options={useTextOptions(siteTypes)} />
      <TextField {...field('address')} label={t('site.address', 'Street')} />
      <TextField {...field('city')} label={t('site.city', 'City')} />
      <TextField {...field('state')} label={t('site.state', 'State or region')} />
      <Combobox
        label={t('site.country', 'Country')}
        options={countryOptions(i18n.language)}
        value={countryCode(values.country) ?? null}
        onChange={(code) => change({ country: code ?? '' })}
      />
    </RecordForm>
  )
}
