/*
 * Shows operators the platform's telephone numbers, with totals above the table. Totals and rows
 * come from two separate queries, so either can arrive or fail without the other. The table hands
 * a row up through onMove, the tab keeps it in state, and that state mounts the dialog that moves
 * the number to another workspace. Import and move both go through the same backend function with
 * a different action. Afterwards both invalidate the key 'telecom', which by prefix covers the
 * totals as well as the rows, so neither is updated by hand.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { ArrowRightLeft, Download } from 'lucide-react'
import { useState } from 'react'
import { findWorkspaces } from '~/modules/operators/services/findWorkspaces'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { writeMoney } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { Option } from '~/shared/ui/options'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { showToast } from '~/shared/ui/showToast'
import { adminNumbersQuery, telecomStatsQuery, type AdminNumber } from './numbersData'

/** Every number of the platform with whoever has it, and what all of them carry and cost. */
export function NumbersTab() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // The row whose move is being asked about; undefined means no dialog. Closing sets it back and
  // unmounts the dialog, so the next one begins without a chosen workspace.
  const [moved, setMoved] = useState<AdminNumber>()
  const importNumbers = useMutation({
    mutationFn: () => callFunction('admin-phone-reconcile', { action: 'import' }),
    meta: { failureTitle: t('twilioNumbers.importFailed', 'The numbers could not be imported') },
    // A list absent from the answer counts as empty, so the message shows 0 for it instead of
    // failing on length.
    onSuccess: ({ imported = [], skipped = [], webhooksFixed = [] }) => {
      showToast({
        title: t('twilioNumbers.importDoneTitle', 'Import complete'),
        text: t(
          'twilioNumbers.importDoneDesc',
          '{{imported}} imported · {{skipped}} skipped · {{fixed}} webhooks fixed',
          { imported: imported.length, skipped: skipped.length, fixed: webhooksFixed.length },
        ),
      })
      // Returned, not merely started: the mutation stays pending until the active queries have
      // been read again, and the import button keeps its loading state until the table is fresh.
      return queryClient.invalidateQueries({ queryKey: ['telecom'] })
    },
  })
  return (
    <>
      <Figures />
      <div className="flex justify-end py-3">
        <Button icon={Download} loading={importNumbers.isPending} onClick={() => importNumbers.mutate()}>
          {t('twilioNumbers.import', 'Import from the account')}
        </Button>
      </div>
      <QueryView
        query={useQuery(adminNumbersQuery)}
        errorTitle={t('twilioNumbers.failed', 'The numbers could not be loaded')}
        empty={<EmptyState title={t('twilioNumbers.empty', 'No numbers yet')} />}
      >
        {(numbers) => <NumberTable numbers={numbers} onMove={setMoved} />}
      </QueryView>
      {moved && <MoveDialog number={moved} onClose={() => setMoved(undefined)} />}
    </>
  )
}

/**
 * The spend arrives in cents and is divided by 100 before it is written, so 1250 becomes 12.5
 * dollars. The other figures are plain counts and go through write.
 */
function Figures() {
  const { t, i18n } = useTranslation('admin')
  const { data } = useQuery(telecomStatsQuery)
  // Gives undefined while the totals are still loading, so a figure stays without a value and is
  // not shown as a 0 that nobody counted.
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language)
  return (
    <FigureStrip
      figures={[
        { label: t('telecom.calls', 'Calls'), value: write(data?.totalCalls) },
        { label: t('telecom.minutes', 'Minutes'), value: write(data?.callMinutes) },
        { label: t('telecom.texts', 'SMS'), value: write(data?.totalSms) },
        { label: t('telecom.numbers', 'Active numbers'), value: write(data?.activeNumbers) },
        { label: t('telecom.workspaces', 'Workspaces with numbers'), value: write(data?.activeWorkspaces) },
        { label: t('telecom.agents', 'Voice agents'), value: write(data?.voiceAgents) },
        {
          label: t('telecom.spend', 'Cost a month'),
          value: data && writeMoney(data.monthlySpendCents / 100, 'USD', i18n.language),
          isAmount: true,
        },
      ]}
    />
  )
}

function NumberTable({ numbers, onMove }: { numbers: AdminNumber[]; onMove: (number: AdminNumber) => void }) {
  const { t } = useTranslation('admin')
  // Tests workspaces itself and not its name: null means the number waits in the pool, while an
  // object with a null name means it has a holder whose name was not found.
  const holderOf = ({ workspaces, workspace_id }: AdminNumber) =>
    workspaces ? (
      <WorkspaceName id={workspace_id} name={workspaces.name} />
    ) : (
      <span className="text-muted-foreground">{t('twilioNumbers.free', 'Nobody yet')}</span>
    )
  // Yields a single entry, either the move or false for a number of another provider. The array
  // therefore has length 1 even when there is nothing to offer, and has to be tested by its
  // contents.
  const menuOf = (number: AdminNumber): MenuEntry[] => [
    number.provider === 'twilio' && {
      label: t('twilioNumbers.move', 'Move to another workspace…'),
      icon: ArrowRightLeft,
      // Passes the whole row, since the dialog needs the id for the call and the phone number for
      // its title.
      onSelect: () => onMove(number),
    },
  ]
  // Wide and narrow layouts say the same in two ways: columns for the table, listRow for the list.
  // A change to the holder or the menu has to be made in both. In the list the menu is left out
  // when menuOf holds nothing but false, hence some(Boolean) in place of a length check.
  return (
    <DataTable
      label={t('twilioNumbers.title', 'Numbers')}
      rows={numbers}
      nameOf={({ phone_number }) => formatPhoneForDisplay(phone_number)}
      menuOf={menuOf}
      columns={[
        {
          id: 'number',
          label: t('twilioNumbers.number', 'Number'),
          width: 170,
          cell: ({ phone_number }) => <bdi className="tnum font-medium">{formatPhoneForDisplay(phone_number)}</bdi>,
        },
        {
          id: 'country',
          label: t('twilioNumbers.country', 'Country'),
          width: 90,
          sortBy: ({ country_code }) => country_code,
          cell: ({ country_code }) => country_code,
        },
        {
          id: 'workspace',
          label: t('apiKeys.workspace', 'Workspace'),
          width: 200,
          grow: 2,
          stays: true,
          // Sorts by the written name and not by the id. A number in the pool gives undefined
          // here, a holder without a known name gives null.
          sortBy: ({ workspaces }) => workspaces?.name,
          cell: holderOf,
        },
        {
          id: 'provider',
          label: t('twilioNumbers.provider', 'Provider'),
          width: 110,
          cell: ({ provider }) => provider,
        },
      ]}
      listRow={(number) => ({
        title: formatPhoneForDisplay(number.phone_number),
        detail: number.workspaces
          ? (number.workspaces.name ?? t('apiKeys.unknown', 'Unknown'))
          : t('twilioNumbers.free', 'Nobody yet'),
        menu: menuOf(number).some(Boolean) && (
          <MoreMenu name={formatPhoneForDisplay(number.phone_number)} entries={menuOf(number)} />
        ),
      })}
    />
  )
}

function MoveDialog({ number, onClose }: { number: AdminNumber; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // The picked workspace as an option; its value is the id that is sent. While it is null the
  // button is disabled and a click does nothing.
  const [target, setTarget] = useState<Option | null>(null)
  const move = useMutation({
    // Takes the target as an argument, so the call uses the workspace that was picked at the
    // click, even if the picker changes while it runs.
    mutationFn: (targetWorkspaceId: string) =>
      callFunction('admin-phone-reconcile', {
        action: 'reassign_number',
        phoneNumberId: number.id,
        targetWorkspaceId,
      }),
    meta: { failureTitle: t('twilioNumbers.notMoved', 'The number could not be moved') },
    onSuccess: () => {
      showToast({ title: t('twilioNumbers.moved', 'Number moved') })
      // Waiting for the refresh here also delays the closing of the dialog, because mutateAsync
      // resolves after this promise. The table behind it then already shows the new holder.
      return queryClient.invalidateQueries({ queryKey: ['telecom'] })
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('twilioNumbers.moveAsk', 'Move {{number}}?', { number: formatPhoneForDisplay(number.phone_number) })}
      text={t('twilioNumbers.moveText', 'Its calls and SMS so far stay in the old workspace.')}
      onClose={onClose}
      action={{
        label: t('twilioNumbers.moveNow', 'Move number'),
        // Closes on success alone. A refused move lands in the empty second handler, which keeps
        // the rejection from going unhandled and leaves the dialog open with its choice, ready for
        // another try. The mutation itself still records the failure.
        onClick: () => target && void move.mutateAsync(target.value).then(onClose, () => {}),
        loading: move.isPending,
        disabled: !target,
      }}
    >
      <RecordPicker
        label={t('apiKeys.workspace', 'Workspace')}
        find={findWorkspaces}
        value={target}
        onChange={setTarget}
      />
    </Dialog>
  )
}
