import { useQuery } from '@tanstack/react-query'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { roleLabels, workspaceRoles } from '~/packages/core/rights/roles'
import type { Text } from '~/packages/core/text'
import { dataRegions } from '~/packages/db/routingRegion'
import type { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FormSection } from '~/shared/ui/FormSection'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { NumberField } from '~/shared/ui/NumberField'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { findWorkspaces, workspaceNamesQuery } from '~/modules/operators/services/findWorkspaces'
import { nextDayAt, spanOf, type AnnouncementForm } from './announcementForm'
import { kindWords, placeWords, policyWords } from './announcementWords'

type Form = ReturnType<typeof useForm<AnnouncementForm>>

function useOptions() {
  const { t } = useTranslation('admin')
  return <Value extends string>(words: Record<Value, Text>) =>
    (Object.entries(words) as [Value, Text][]).map(([value, { key, english }]) => ({ value, label: t(key, english) }))
}

export function AnnouncementFields({ form }: { form: Form }) {
  const { t } = useTranslation('admin')
  const optionsOf = useOptions()
  const { display_mode: place, is_dismissible } = form.values
  return (
    <div>
      <FormSection columns={1} title={t('announcements.content', 'What it says')}>
        <TextField required label={t('announcements.title', 'Title')} {...form.field('title')} />
        <Textarea label={t('announcements.text', 'Text')} {...form.field('content')} />
        <div className="grid gap-4 sm:grid-cols-2">
          <Select label={t('announcements.kind', 'Kind')} options={optionsOf(kindWords)} {...form.field('type')} />
          <Select
            label={t('announcements.place', 'Place')}
            options={optionsOf(placeWords).filter(({ value }) => value !== 'whats_new' || place === value)}
            {...form.field('display_mode')}
          />
          <TextField label={t('announcements.linkText', 'Link text')} {...form.field('cta_text')} />
          <TextField label={t('announcements.link', 'Link address')} {...form.field('cta_url')} />
          {place === 'site_down' && (
            <TextField label={t('announcements.picture', 'Image address')} {...form.field('image_url')} />
          )}
          {place === 'banner' && <Colours form={form} />}
        </div>
      </FormSection>
      <Times form={form} />
      <Audience form={form} />
      {place !== 'site_down' && (
        <FormSection title={t('announcements.dismissing', 'Dismissing')}>
          <div className="sm:col-span-2">
            <Checkbox
              label={t('announcements.canDismiss', 'People can dismiss it')}
              {...form.field('is_dismissible')}
            />
          </div>
          {is_dismissible && (
            <Select
              label={t('announcements.after', 'After that')}
              options={optionsOf(policyWords)}
              {...form.field('dismiss_policy')}
            />
          )}
          <NumberField
            label={t('announcements.maxViews', 'Maximum views')}
            unit={t('announcements.times', 'times')}
            decimals={0}
            min={1}
            {...form.field('max_views')}
          />
          <NumberField
            label={t('announcements.priority', 'Priority')}
            help={t('announcements.priorityText', 'The highest is shown first')}
            decimals={0}
            {...form.field('priority')}
          />
        </FormSection>
      )}
    </div>
  )
}

function Times({ form }: { form: Form }) {
  const { t } = useTranslation('admin')
  const { startDay, endDay } = form.values
  const { starts_at } = spanOf(form.values)
  return (
    <FormSection title={t('announcements.when', 'When')} text={t('announcements.clock', 'In your time zone')}>
      <DatePicker
        label={t('announcements.startDay', 'Starts on')}
        placeholder={t('announcements.atOnce', 'At once')}
        {...form.field('startDay')}
      />
      <TimeField
        label={t('announcements.startTime', 'At')}
        {...form.field('startTime')}
        onChange={(startTime) => form.change({ startTime, startDay: startDay ?? (startTime && nextDayAt(startTime)) })}
      />
      <DatePicker
        label={t('announcements.endDay', 'Ends on')}
        placeholder={t('announcements.never', 'Until you end it')}
        {...form.field('endDay')}
      />
      <TimeField
        label={t('announcements.endTime', 'At')}
        {...form.field('endTime')}
        onChange={(endTime) => {
          const after = starts_at ? new Date(starts_at) : undefined
          form.change({ endTime, endDay: endDay ?? (endTime && nextDayAt(endTime, after)) })
        }}
      />
    </FormSection>
  )
}

function Colours({ form }: { form: Form }) {
  const { t } = useTranslation('admin')
  const none = t('announcements.ownColour', 'Default color')
  return (
    <>
      <ColorPicker label={t('announcements.ground', 'Background')} none={none} {...form.field('background_color')} />
      <ColorPicker label={t('announcements.textColour', 'Text color')} none={none} {...form.field('text_color')} />
    </>
  )
}

/** Nothing chosen means everybody. */
function Audience({ form }: { form: Form }) {
  const { t, i18n } = useTranslation('admin')
  const { target_workspace_ids: ids } = form.values
  const { data: names = [] } = useQuery(workspaceNamesQuery(ids))
  const countries = countryOptions(i18n.language).map(({ value, label }) => ({ value: value.toLowerCase(), label }))
  const regions = dataRegions.length > 1 ? dataRegions.map(({ id }) => ({ value: id.toLowerCase(), label: id })) : []
  return (
    <FormSection
      title={t('announcements.forWhom', 'For whom')}
      text={t('announcements.everybody', 'Leave a field empty to reach everybody')}
    >
      <Select
        label={t('announcements.people', 'People')}
        options={[
          { value: 'all', label: t('announcements.all', 'Everybody') },
          { value: 'admins', label: t('announcements.admins', 'Administrators') },
        ]}
        {...form.field('target_audience')}
      />
      <MultiSelect
        label={t('announcements.countries', 'Countries')}
        options={[...regions, ...countries]}
        {...form.field('target_regions')}
      />
      <MultiSelect
        label={t('announcements.roles', 'Roles')}
        options={workspaceRoles.map((role) => ({
          value: role,
          label: t(roleLabels[role].key, roleLabels[role].english),
        }))}
        value={workspaceRoles.filter((role) => form.values.target_roles.includes(role))}
        onChange={(target_roles) => form.change({ target_roles })}
      />
      <TagInput
        label={t('announcements.languages', 'Languages')}
        placeholder="en, no"
        {...form.field('target_locales')}
      />
      <RecordPicker
        multiple
        label={t('workspaces.title', 'Workspaces')}
        find={findWorkspaces}
        value={ids.map((value) => ({ value, label: names.find(({ id }) => id === value)?.name ?? '…' }))}
        onChange={(chosen) => form.change({ target_workspace_ids: chosen.map(({ value }) => value) })}
      />
      <TagInput label={t('announcements.pages', 'Pages')} placeholder="/customers/*" {...form.field('target_paths')} />
    </FormSection>
  )
}
