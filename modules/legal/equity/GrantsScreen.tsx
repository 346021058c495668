import { useQuery } from '@tanstack/react-query'
import { Plus, Sprout } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { grantList, grantState, grantStates } from './equity'
import { grantsPageQuery } from './equityData'
import { EquityPage } from './EquityPage'
import { grantColumns } from './grantColumns'
import { IssueGrantDialog } from './IssueGrantDialog'
import { useEquityRights, useRegister, useShareFormat } from './useEquity'

export function GrantsScreen() {
  const { t } = useTranslation('equity')
  const control = useRecordList(grantList)
  const { state, newWith, openNew, closeNew } = control
  const { entityId, classes } = useRegister()
  const { canEdit } = useEquityRights()
  const { whole } = useShareFormat()
  const page = useQuery(grantsPageQuery(entityId, state))
  const canGrant = canEdit && Boolean(classes.data?.length)
  const add = canGrant && <HeaderButton icon={Plus} label={t('grant.new', 'New grant')} onClick={() => openNew()} />
  return (
    <EquityPage scrolls={false} actions={add}>
      <ListBar control={control} searchLabel={t('grant.search', 'Search share grants')} columns={grantColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={grantColumns}
        label={t('tab.grants', 'Grants')}
        nameOf={({ grantee_name }) => grantee_name ?? ''}
        listRow={({ id, grantee_name, shares_granted, shares_vested, status }) => ({
          href: `${grantList.href}/${id}`,
          mark: <Avatar name={grantee_name ?? ''} size={36} />,
          title: grantee_name ?? '',
          end: whole(shares_granted),
          detail: t('grant.vested', '{{shares}} vested', { shares: whole(shares_vested) }),
          badge: <StateBadge states={grantStates} state={grantState(status)} stored={status} />,
        })}
        empty={
          <EmptyState
            icon={Sprout}
            title={t('grant.none', 'No grants yet')}
            text={
              classes.data?.length === 0
                ? t(
                    'grant.noneWithoutClass',
                    'Add a share class first. Then give people shares that vest while they stay',
                  )
                : t('grant.noneText', 'Give people shares that vest while they stay')
            }
            actions={add}
          />
        }
        noMatch={t('grant.noMatch', 'No grants match')}
        failed={t('grant.allFailed', 'Grants could not be loaded')}
      />
      {newWith !== undefined && classes.data && <IssueGrantDialog onClose={closeNew} />}
    </EquityPage>
  )
}
