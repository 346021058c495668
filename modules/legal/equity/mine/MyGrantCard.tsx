import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { mySigningsQuery } from '~/modules/legal/services/signing/mySigningsQuery'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StateBadge } from '~/shared/records/states'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { writeDay } from '~/shared/ui/days'
import { Progress } from '~/shared/ui/Progress'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { agreementState, agreementStates } from '~/modules/legal/equity/agreements/agreements'
import { agreementQuery } from '~/modules/legal/equity/agreements/agreementsData'
import { canEnd, exercisable, grantState, grantStates, grantTypes, isAmerican } from '~/modules/legal/equity/equity'
import { equityToday } from '~/modules/legal/equity/shares'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { election83bStatus } from './election83b'
import { ExerciseEstimate } from './ExerciseEstimate'
import { nextVestingQuery, type MyGrant } from './mySharesData'
import { MarkedText } from '~/shared/ui/MarkedText'

export function MyGrantCard({ grant }: { grant: MyGrant }) {
  const { t, i18n } = useTranslation('equity')
  const { count, whole, price } = useShareFormat()
  const { nameOf } = useNameOptions()
  const { entities } = useWorkspaceEntities()
  const [isEstimating, setEstimating] = useState(false)
  const next = useQuery(nextVestingQuery(grant.id, equityToday())).data?.[0]
  const company = entities.find(({ id }) => id === grant.entity_id)
  const currency = company?.currency || 'EUR'
  const day = (value: string) => writeDay(value, i18n.language)
  const fact = (label: string, value: string) => (
    <Property isKey label={label} value={value} show={(text) => <bdi>{text}</bdi>} />
  )
  const canBeExercised =
    grant.grant_type !== 'rsu' && grant.shares_exercised + grant.shares_forfeited < grant.shares_granted
  return (
    <Card
      title={nameOf(grantTypes, grant.grant_type)}
      actions={
        <span className="pe-2">
          <StateBadge states={grantStates} state={grantState(grant.status)} stored={grant.status} />
        </span>
      }
    >
      <div className="grid gap-3 border-t px-4 py-4">
        <p className="text-muted-foreground">
          <MarkedText
            text={t('grant.vestedOf', '<b>{{vested}}</b> of {{shares}} vested')}
            values={{ vested: whole(grant.shares_vested), shares: count(grant.shares_granted) }}
            marks={{ b: <b className="heading tnum text-2xl text-foreground" /> }}
          />
        </p>
        <Progress label={t('grant.vestedShare', 'Vested')} value={grant.shares_vested / grant.shares_granted} />
        <PropertyList>
          {entities.length > 1 && company && fact(t('mine.company', 'Entity'), company.entity_name)}
          {next &&
            fact(
              t('mine.next', 'Vests next'),
              t('grant.nextOn', '{{shares}} on {{day}}', {
                shares: whole(next.shares_vesting),
                day: day(next.vesting_date),
              }),
            )}
          {canBeExercised && fact(t('mine.free', 'To exercise now'), count(exercisable(grant)))}
          {grant.exercise_price !== null &&
            fact(t('exercisePrice', 'Exercise price'), price(grant.exercise_price, currency))}
          {fact(t('granted', 'Granted'), day(grant.grant_date))}
          {grant.expiration_date && fact(t('grant.expires', 'Expires'), day(grant.expiration_date))}
          <AgreementProperty grantId={grant.id} />
          {canEnd(grant.status) && company && isAmerican(company) && <ElectionProperty grant={grant} />}
        </PropertyList>
        {canBeExercised && (
          <div>
            <Button onClick={() => setEstimating(true)}>{t('estimate.open', 'Estimate the tax')}</Button>
          </div>
        )}
      </div>
      {isEstimating && <ExerciseEstimate grant={grant} company={company} onClose={() => setEstimating(false)} />}
    </Card>
  )
}

/** Once it has been sent: to be signed, or to be read again. */
function AgreementProperty({ grantId }: { grantId: string }) {
  const { t } = useTranslation('equity')
  const { data: [agreement] = [] } = useQuery(agreementQuery(grantId))
  // Whoever has signed may still wait for the company.
  const { data: waiting = [] } = useQuery(mySigningsQuery(useUserId()))
  const { open, opening } = useOpenSigning()
  if (!agreement?.signer_id || !['sent', 'signed'].includes(agreement.status)) return null
  const { signer_id, status } = agreement
  return (
    <Property
      isKey
      label={t('agreement.title', 'Agreement')}
      value={status}
      show={() => (
        <span className="flex flex-wrap items-center gap-2">
          <StateBadge states={agreementStates} state={agreementState(agreement)} stored={status} />
          <Button size="xs" loading={opening === signer_id} onClick={() => open(signer_id)}>
            {waiting.some((one) => one.signer_id === signer_id)
              ? t('agreement.sign', 'Read and sign')
              : t('agreement.read', 'Read')}
          </Button>
        </span>
      )}
    />
  )
}

/** For holders in the United States, until their company has entered the filing. */
function ElectionProperty({ grant: { conditions, grant_date, grant_type } }: { grant: MyGrant }) {
  const { t, i18n } = useTranslation('equity')
  const { state, daysRemaining, deadline, filedAt } = election83bStatus({
    conditions,
    grantDate: grant_date,
    grantType: grant_type,
  })
  if (state === 'not_eligible') return null
  const looks = {
    filed: { tone: 'green', label: t('election.filed', 'Filed') },
    overdue: { tone: 'red', label: t('election.overdue', 'Overdue') },
    due_soon: { tone: 'amber', label: '' },
    pending: { tone: 'blue', label: '' },
  } as const
  const { tone, label } = looks[state]
  const last = filedAt ?? deadline
  return (
    <Property
      isKey
      label={t('election.title', 'Early tax election (83(b))')}
      value={state}
      show={() => (
        <span className="flex flex-wrap items-center gap-2">
          <StatusBadge
            status={state}
            variant={tone}
            label={
              label ||
              t('election.left', {
                defaultValue_one: '{{count}} day left',
                defaultValue_other: '{{count}} days left',
                count: daysRemaining ?? 0,
              })
            }
          />
          {last && <span className="text-muted-foreground">{writeDay(last, i18n.language)}</span>}
        </span>
      )}
    />
  )
}
