import { useMutation, useQuery } from '@tanstack/react-query'
import { Plus, Users } from 'lucide-react'
import { useState } from 'react'
import { roleName } from '~/modules/retail/services/roleName'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { normalizeBackendError } from '~/packages/db/backendError'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoneyField } from '~/shared/ui/MoneyField'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { rolesQuery, seedStaff, staffQuery, type StaffMember, type StaffRole } from './shiftsData'

/** Who works in a venue, and with which role. */
export function StaffList({ venue, mayEdit }: { venue: Venue; mayEdit: boolean }) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const staff = useQuery(staffQuery(venue.workspace_id, venue.id))
  const { data: roles = [] } = useQuery(rolesQuery(venue.workspace_id, venue.id))
  const [opened, setOpened] = useState<StaffMember | 'new'>()
  const roleOf = (person: StaffMember) => {
    const role = roles.find(({ name }) => name === person.role)
    return role ? roleName(role, t) : person.role
  }
  const seed = useMutation({
    mutationFn: async () => {
      await seedStaff(venue.id)
      await refresh('epos_staff', 'epos_staff_roles')
    },
  })
  const add = mayEdit && (
    <Button icon={Plus} onClick={() => setOpened('new')}>
      {t('staff.add', 'Add person')}
    </Button>
  )
  return (
    <div className="max-w-form px-4 py-4 md:px-6">
      <QueryView
        query={staff}
        empty={
          <EmptyState
            icon={Users}
            title={t('roster.empty', 'Nobody works here yet')}
            text={t('staff.emptyText', 'Everybody who sells has a PIN of their own')}
            actions={
              mayEdit && (
                <>
                  <Button loading={seed.isPending} onClick={() => seed.mutate()}>
                    {t('staff.example', 'Add example staff')}
                  </Button>
                  {add}
                </>
              )
            }
          />
        }
      >
        {(people) => (
          <>
            <ul className="mb-4 divide-y border-y">
              {people.map((person) => (
                <li key={person.id}>
                  <button
                    type="button"
                    disabled={!mayEdit}
                    onClick={() => setOpened(person)}
                    className="ring-inset-focus flex w-full items-center gap-3 py-2.5 text-start text-sm enabled:hover:bg-hover"
                  >
                    <Avatar name={person.name} size={32} />
                    <span className="min-w-0 flex-1">
                      <span className="block truncate font-medium">{person.name}</span>
                      <span className="block truncate text-xs text-muted-foreground">{roleOf(person)}</span>
                    </span>
                    {!person.is_active && <Tag>{t('staff.inactive', 'Not active')}</Tag>}
                    {!person.has_pin && person.is_active && <Tag color="amber">{t('staff.noPin', 'No PIN')}</Tag>}
                  </button>
                </li>
              ))}
            </ul>
            {add}
          </>
        )}
      </QueryView>
      {opened && (
        <StaffDialog
          venue={venue}
          roles={roles}
          person={opened === 'new' ? undefined : opened}
          onClose={() => setOpened(undefined)}
        />
      )}
    </div>
  )
}

type DialogProps = { venue: Venue; roles: StaffRole[]; person: StaffMember | undefined; onClose: () => void }

function StaffDialog({ venue, roles, person, onClose }: DialogProps) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const [id] = useState(() => person?.id ?? crypto.randomUUID())
  const form = useForm(
    {
      name: person?.name ?? '',
      role: person?.role ?? roles.find(({ name }) => name === 'server')?.name ?? roles[0]?.name ?? '',
      email: person?.email ?? '',
      phone: person?.phone ?? '',
      rate: person?.hourly_rate ?? (null as number | null),
      pin: '',
      isActive: person?.is_active ?? true,
    },
    ({ name, pin }) => ({
      name: !name.trim() && t('menu.nameless', 'Enter a name'),
      pin: pin !== '' && pin.length < 4 && t('begin.pinless', 'Choose four digits'),
    }),
  )
  const save = useMutation({
    mutationFn: async () => {
      const { name, role, email, phone, rate, pin, isActive } = form.values
      await backendClient
        .rpc('save_staff', {
          p_id: id,
          p_venue_id: venue.id,
          p_name: name,
          p_role: role,
          p_email: email,
          p_phone: phone,
          p_hourly_rate: rate ?? undefined,
          p_is_active: isActive,
          p_pin: pin,
        })
        .throwOnError()
      await refresh('epos_staff')
    },
    onSuccess: onClose,
    meta: { tellsFailure: true },
  })
  const problem = save.error && normalizeBackendError(save.error)
  const pinField = form.field('pin')
  return (
    <Dialog
      title={person?.name ?? t('staff.add', 'Add person')}
      onClose={onClose}
      action={{
        label: person ? t('save', 'Save') : t('staff.add', 'Add person'),
        onClick: () => form.check() && save.mutate(),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label={t('menu.name', 'Name')} required {...form.field('name')} />
        <Select
          label={t('staff.role', 'Role')}
          options={roles.map((role) => ({ value: role.name, label: roleName(role, t) }))}
          {...form.field('role')}
        />
        <TextField
          label={t('loyalty.email', 'Email')}
          type="email"
          help={t('staff.emailHelp', 'If it is that of a colleague, the role also counts on their own account')}
          {...form.field('email')}
        />
        <PhoneField label={t('staff.phone', 'Phone')} {...form.field('phone')} />
        <MoneyField label={t('staff.rate', 'Pay per hour')} currency={venue.currency} min={0} {...form.field('rate')} />
        <OneTimeCode
          label={person?.has_pin ? t('staff.newPin', 'New PIN') : t('staff.pin', 'PIN')}
          help={person?.has_pin ? t('staff.pinStays', 'Leave it empty to keep the old one') : undefined}
          length={4}
          {...pinField}
          problem={pinField.problem ?? problem?.message}
        />
        <div className="sm:col-span-2">
          <Switch
            label={t('staff.active', 'Works here')}
            value={form.values.isActive}
            onChange={(isActive) => form.change({ isActive })}
          />
        </div>
      </div>
    </Dialog>
  )
}
