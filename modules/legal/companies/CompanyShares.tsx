import { Plus, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { OptionField } from '~/shared/ui/OptionField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { newClass, newPersonOf, stakeholderTypes, type SetupClass, type SetupPerson } from './companySetup'
import type { CompanyFormControl } from './useCompanyForm'
import { useFieldWords } from './useFieldWords'

/** The share capital. With a new company, or one that was read from a document, also who holds it. */
export function CompanyShares({ control }: { control: CompanyFormControl }) {
  const { t } = useTranslation('legal')
  const keepsRegister = useModuleAccess().canAccess('finance', 'manage')
  const { form, change, isNew, hasShares } = control
  const { words } = useFieldWords(control)
  return (
    <FormSection title={t('shares', 'Share capital')}>
      <NumberField
        label={t('authorized', 'Authorized shares')}
        min={0}
        decimals={0}
        value={form.authorized_shares}
        onChange={(authorized_shares) => change({ authorized_shares })}
        {...words('authorized_shares')}
      />
      <NumberField
        label={t('parValue', 'Par value per share')}
        unit={form.currency}
        min={0}
        decimals={6}
        value={form.par_value}
        onChange={(par_value) => change({ par_value })}
        {...words('par_value')}
      />
      {keepsRegister && (isNew || hasShares) && <FirstShares control={control} />}
    </FormSection>
  )
}

function FirstShares({ control: { setup, changeSetup, form } }: { control: CompanyFormControl }) {
  const { t } = useTranslation('legal')
  const { classes, people, includePool, poolSize } = setup
  const changeClass = (id: string, part: Partial<SetupClass>) =>
    changeSetup({ classes: classes.map((one) => (one.id === id ? { ...one, ...part } : one)) })
  const changePerson = (id: string, part: Partial<SetupPerson>) =>
    changeSetup({ people: people.map((one) => (one.id === id ? { ...one, ...part } : one)) })
  const addPerson = () => {
    const used = classes[0] ?? newClass(t('ordinary', 'Ordinary shares'), form.authorized_shares ?? 0)
    changeSetup({ classes: classes.length > 0 ? classes : [used], people: [...people, newPersonOf(used.key)] })
  }
  const typeNames = {
    founder: t('type.founder', 'Founder'),
    employee: t('type.employee', 'Employee'),
    investor: t('type.investor', 'Investor'),
    advisor: t('type.advisor', 'Advisor'),
    company: t('type.company', 'Company'),
    trust: t('type.trust', 'Trust'),
  }

  return (
    <div className="grid gap-3 sm:col-span-2">
      {classes.map((one) => (
        <div key={one.id} className="flex items-end gap-2">
          <TextField
            label={t('class', 'Share class')}
            value={one.class_name}
            onChange={(class_name) => changeClass(one.id, { class_name })}
          />
          <NumberField
            label={t('authorized', 'Authorized shares')}
            min={0}
            decimals={0}
            value={one.authorized_shares}
            onChange={(count) => changeClass(one.id, { authorized_shares: count ?? 0 })}
          />
          <IconButton
            icon={X}
            label={t('removeClass', 'Remove {{name}}', { name: one.class_name })}
            disabled={people.some(({ isShareholder, shareClassKey }) => isShareholder && shareClassKey === one.key)}
            onClick={() => changeSetup({ classes: classes.filter(({ id }) => id !== one.id) })}
          />
        </div>
      ))}
      {people.map((person) => (
        <fieldset
          key={person.id}
          aria-label={person.name || t('holder', 'Holder')}
          className="flex items-end gap-2 border-t pt-3"
        >
          <div className="grid flex-1 grid-cols-2 items-end gap-2 sm:grid-cols-3">
            <HolderField person={person} onChange={(part) => changePerson(person.id, part)} />
            <TextField
              type="email"
              label={t('holderEmail', 'Email')}
              value={person.email}
              onChange={(email) => changePerson(person.id, { email })}
            />
            <Select
              label={t('kind', 'Kind')}
              options={stakeholderTypes.map((value) => ({ value, label: typeNames[value] }))}
              value={person.stakeholder_type as (typeof stakeholderTypes)[number]}
              onChange={(stakeholder_type) => changePerson(person.id, { stakeholder_type })}
            />
            <NumberField
              label={t('shareCount', 'Shares')}
              min={0}
              decimals={0}
              value={person.shares}
              onChange={(shares) =>
                changePerson(person.id, { shares, isShareholder: person.isShareholder || Boolean(shares) })
              }
            />
            <Select
              label={t('class', 'Share class')}
              options={classes.map(({ key, class_name }) => ({ value: key, label: class_name }))}
              value={person.shareClassKey}
              onChange={(shareClassKey) => changePerson(person.id, { shareClassKey })}
            />
          </div>
          <IconButton
            icon={X}
            label={t('removeClass', 'Remove {{name}}', { name: person.name })}
            onClick={() => changeSetup({ people: people.filter(({ id }) => id !== person.id) })}
          />
        </fieldset>
      ))}
      <div className="flex flex-wrap gap-2">
        <Button icon={Plus} onClick={addPerson}>
          {t('addHolder', 'Add holder')}
        </Button>
        <Button icon={Plus} onClick={() => changeSetup({ classes: [...classes, newClass('')] })}>
          {t('addClass', 'Add share class')}
        </Button>
      </div>
      <div className="flex flex-wrap items-end gap-x-6 gap-y-3">
        <Checkbox
          label={t('pool', 'Set shares aside for employees')}
          value={includePool}
          onChange={(next) => changeSetup({ includePool: next })}
        />
        {includePool && (
          <div className="w-44">
            <NumberField
              label={t('poolSize', 'Size of the pool')}
              min={0}
              decimals={0}
              value={poolSize}
              onChange={(size) => changeSetup({ poolSize: size })}
            />
          </div>
        )}
      </div>
    </div>
  )
}

/** A colleague, or somebody whose name is typed. By their address they find what is theirs at "My shares". */
function HolderField({ person, onChange }: { person: SetupPerson; onChange: (part: Partial<SetupPerson>) => void }) {
  const { t } = useTranslation('legal')
  const { members } = useWorkspaceMembers()
  const colleagues = members.map(({ user_id, display_name, email, avatar_url }) => ({
    value: user_id,
    label: display_name,
    keywords: email ?? undefined,
    face: { url: avatar_url },
  }))
  // The address of a colleague goes with them: whoever has it sees the shares.
  const typedEmail = person.userId ? '' : person.email
  return (
    <OptionField
      label={t('holder', 'Holder')}
      options={colleagues}
      chosen={person.name ? { value: person.userId ?? person.id, label: person.name } : null}
      onOther={(name) => onChange({ name, userId: null, email: typedEmail })}
      onChoose={(chosen) =>
        onChange(
          chosen
            ? { name: chosen.label, userId: chosen.value, email: chosen.keywords ?? typedEmail }
            : { name: '', userId: null, email: typedEmail },
        )
      }
    />
  )
}
