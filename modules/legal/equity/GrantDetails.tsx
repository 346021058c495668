import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'
import {
  ChoiceProperty,
  DayProperty,
  LongTextProperty,
  NumberProperty,
  TextProperty,
} from '~/shared/records/properties'
import { SideCard } from '~/shared/records/SideCard'
import { Avatar } from '~/shared/ui/Avatar'
import { writeDay } from '~/shared/ui/days'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { AgreementCard } from './agreements/AgreementCard'
import {
  accelerations,
  badLeaverTerms,
  canEnd,
  goodLeaverTerms,
  grantTypes,
  holderList,
  isAmerican,
  termsOf,
  type GrantConditions,
} from './equity'
import type { EquityGrant, ListedGrant, VestingEvent } from './equityData'
import { canElect, election83bStatus } from './mine/election83b'
import { equityToday } from './shares'
import { useRegister, useShareFormat } from './useEquity'
import { useNameOptions } from './useNameOptions'
import { MarkedText } from '~/shared/ui/MarkedText'

type Props = {
  grant: ListedGrant
  events: VestingEvent[]
  /** Without it the person may only look. */
  save?: (changes: Partial<EquityGrant>) => Promise<unknown>
}

export function GrantDetails({ grant, events, save }: Props) {
  const { t, i18n } = useTranslation('equity')
  const { currency, company } = useRegister()
  const { whole, count } = useShareFormat()
  const { nameOf, optionsOf } = useNameOptions()
  const plan = jsonObject(grant.vesting_schedule)
  const terms = termsOf(grant.conditions)
  const isOpen = canEnd(grant.status)
  const saveTerm =
    save && isOpen
      ? (changes: GrantConditions) => save({ conditions: { ...jsonObject(grant.conditions), ...changes } })
      : undefined
  const term = (
    name: 'leaver_good' | 'leaver_bad' | 'acceleration_trigger',
    label: string,
    names: Record<string, Text>,
  ) => (
    <ChoiceProperty
      label={label}
      options={optionsOf(names)}
      value={terms[name]}
      show={(value) => nameOf(names, value)}
      save={saveTerm && ((value) => saveTerm({ [name]: value ?? undefined }))}
    />
  )
  const today = equityToday()
  const next = events.find(({ status, vesting_date }) => status === 'scheduled' && vesting_date > today)
  const day = (value: string) => writeDay(value, i18n.language)
  const fact = (label: string, value: string | null) => (
    <Property label={label} value={value} show={(text) => <bdi>{text}</bdi>} />
  )
  return (
    <>
      <p className="mb-3 text-muted-foreground">
        <MarkedText
          text={t('grant.vestedOf', '<b>{{vested}}</b> of {{shares}} vested')}
          values={{ vested: whole(grant.shares_vested), shares: count(grant.shares_granted) }}
          marks={{ b: <b className="heading tnum text-2xl text-foreground" /> }}
        />
      </p>
      <PropertyList>
        {next &&
          fact(
            t('grant.next', 'Next'),
            t('grant.nextOn', '{{shares}} on {{day}}', {
              shares: whole(next.shares_vesting),
              day: day(next.vesting_date),
            }),
          )}
        <NumberProperty
          isKey
          label={t('exercisePrice', 'Exercise price')}
          unit={` ${currency}`}
          min={0}
          decimals={6}
          value={grant.exercise_price}
          save={save && ((exercise_price) => save({ exercise_price }))}
        />
        {fact(t('exercised', 'Exercised'), count(grant.shares_exercised))}
        {grant.shares_forfeited > 0 && fact(t('state.forfeited', 'Forfeited'), count(grant.shares_forfeited))}
        <Property
          isKey
          isLink
          label={t('holder.title', 'Holder')}
          value={grant.grantee_name}
          show={(name) => (
            <Link
              to={`${holderList.href}/${grant.stakeholder_id}`}
              className="touch-target relative inline-flex items-center gap-2 hover:underline"
            >
              <Avatar name={name ?? ''} size={20} />
              {name}
            </Link>
          )}
        />
        <TextProperty
          type="email"
          label={t('email', 'Email')}
          value={grant.grantee_email}
          save={save && ((grantee_email) => save({ grantee_email }))}
        />
        {fact(t('kind', 'Kind'), nameOf(grantTypes, grant.grant_type))}
        {fact(t('class.title', 'Class'), grant.share_class.class_name)}
        {grant.plan && fact(t('pool.short', 'Pool'), grant.plan.name)}
        {fact(t('granted', 'Granted'), day(grant.grant_date))}
        {fact(
          t('grant.schedule', 'Schedule'),
          t('grant.scheduleOf', {
            defaultValue_one: '{{count}} month, cliff of {{cliff}}',
            defaultValue_other: '{{count}} months, cliff of {{cliff}}',
            count: Number(plan.vesting_months ?? plan.total_months ?? 0),
            cliff: Number(plan.cliff_months ?? 0),
          }),
        )}
        <DayProperty
          label={t('grant.expires', 'Expires')}
          value={grant.expiration_date}
          check={(day) => (day && day < today ? t('grant.past', 'Choose a day that is still to come') : undefined)}
          save={save && ((expiration_date) => save({ expiration_date }))}
        />
        {company && isAmerican(company) && canElect(grant) && <Election grant={grant} save={save} />}
        <LongTextProperty
          draftOf={grant.id}
          label={t('notes', 'Notes')}
          value={grant.notes}
          save={save && ((notes) => save({ notes }))}
        />
      </PropertyList>
      <div className="-mx-5 mt-4">
        <AgreementCard
          grantId={grant.id}
          email={grant.grantee_email}
          isOver={!isOpen && grant.status !== 'exercised'}
        />
        <SideCard title={t('terms.title', 'If they leave')}>
          <PropertyList>
            {term('leaver_good', t('terms.onGood', 'On good terms'), goodLeaverTerms)}
            {term('leaver_bad', t('terms.onBad', 'On bad terms'), badLeaverTerms)}
            <NumberProperty
              label={t('terms.exercise', 'To exercise')}
              min={0}
              max={120}
              value={terms.post_termination_exercise_months}
              unit={` ${t('terms.monthsUnit', 'months')}`}
              save={saveTerm && ((months) => saveTerm({ post_termination_exercise_months: months ?? 0 }))}
            />
            {term('acceleration_trigger', t('terms.onSale', 'On a sale'), accelerations)}
          </PropertyList>
        </SideCard>
      </div>
    </>
  )
}

/** The early tax election of the United States: whether the holder can make it, and when they did. */
function Election({ grant, save }: Pick<Props, 'grant' | 'save'>) {
  const { t } = useTranslation('equity')
  const { conditions, grant_date: grantDate, grant_type: grantType } = grant
  const { eligible, filedAt } = election83bStatus({ conditions, grantDate, grantType })
  const saveTerm =
    save && ((changes: GrantConditions) => save({ conditions: { ...jsonObject(conditions), ...changes } }))
  const [yes, no] = [t('election.possible', 'Possible'), t('election.impossible', 'Not possible')]
  return (
    <>
      <ChoiceProperty
        label={t('election.eligible', 'Early tax election (83(b))')}
        options={[
          { value: 'yes', label: yes },
          { value: 'no', label: no },
        ]}
        value={eligible ? 'yes' : 'no'}
        show={(choice) => (choice === 'yes' ? yes : no)}
        save={saveTerm && ((choice) => saveTerm({ election_83b_eligible: choice === 'yes' }))}
      />
      {eligible && (
        <DayProperty
          label={t('election.filedOn', 'Early tax election filed')}
          value={filedAt}
          check={(filed) =>
            filed && filed > equityToday() ? t('election.future', 'Choose a day that has come') : undefined
          }
          save={saveTerm && ((election_83b_filed_at) => saveTerm({ election_83b_filed_at }))}
        />
      )}
    </>
  )
}
