/*
 * Shows the phone numbers of the workspace in a side sheet, with the person each belongs to and
 * whether its calls are recorded. Those who may edit get a picker and a switch, the others only
 * the name of the person. There is no save button: a choice is written at once, one column at a
 * time, and then the lists that show numbers are fetched again. The controls take their values
 * from the loaded numbers and hold none of their own here.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { PhoneOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { phoneLineType } from '~/packages/core/phones/dialNumber'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { Database } from '~/packages/db/database.types'
import { Person } from '~/shared/people/Person'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { changeRow } from '~/shared/records/changeRow'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TextLink } from '~/shared/ui/TextLink'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { useCallableNumbers } from './useCallableNumbers'

/**
 * All columns are optional in an update, so a change can name just the one that was touched.
 */
type Changes = Database['public']['Tables']['user_phone_numbers']['Update']

/** Who calls from which number, and whether calls are recorded. */
export function CallSettings({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('calls')
  // The query decides between loading, failure, emptiness and content, while the rows are drawn
  // from numbers. That is why the function inside QueryView takes no argument.
  const { numbers, query } = useCallableNumbers()
  const people = useWorkspacePeople()
  // Asks for the right to contribute to members, not for one about calls. It decides about the
  // link in the footer, the explanation at the top and the controls in each row.
  const mayEdit = useModuleAccess().canAccess('members', 'contribute')
  const queryClient = useQueryClient()
  const change = useMutation({
    // Splits off the id, which names the row, from the columns to write. Switching on recording
    // sends an id and records_calls as true, so only records_calls is written and the person
    // assigned stays as is.
    mutationFn: ({ id, ...changes }: Changes & { id: string }) => changeRow('user_phone_numbers', id, changes),
    // Runs after a failure as well, so that the controls go back to what is really stored.
    onSettled: () => {
      // These keys are first words: each matches the queries that begin with it, whatever follows.
      // Nothing waits for the fetching here, so the change is over before the lists are fresh.
      for (const list of ['call-phone-numbers', 'user-assigned-phones', 'managed-numbers'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('settings.failed', 'The number could not be changed') },
  })
  return (
    <Sheet
      title={t('settings.title', 'Call settings')}
      onClose={onClose}
      footer={
        mayEdit && (
          <TextLink size="sm" to="/customers/calls/numbers">
            {t('settings.toNumbers', 'All about the numbers')}
          </TextLink>
        )
      }
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('settings.notLoaded', 'The numbers could not be loaded')}
        empty={
          <EmptyState
            icon={PhoneOff}
            size="panel"
            title={t('settings.none', 'No phone numbers yet')}
            text={t('settings.noneText', 'Once your workspace has numbers, an administrator gives them to people here')}
          />
        }
      >
        {() => (
          <div className="px-4 py-3">
            <p className="pb-3 text-sm text-muted-foreground">
              {mayEdit
                ? t('settings.explained', 'People call from the number that is theirs, and are called there')
                : t('settings.askAdmin', 'An administrator gives numbers to people')}
            </p>
            <ul>
              {numbers.map((number) => {
                // Only mobile numbers get a tag; any other kind is shown without one.
                const kind = phoneLineType(number)
                return (
                  <li key={number.id} className="border-t py-4 text-sm">
                    <div className="flex items-center gap-2">
                      <b className="tnum font-medium">
                        <bdi>{formatPhoneForDisplay(number.phone_number)}</bdi>
                      </b>
                      {kind === 'mobile' && <Tag>{t('settings.mobile', 'Mobile')}</Tag>}
                      {!number.regionEnabled && (
                        <Tag color="amber">{t('settings.notCarried', 'Country not connected')}</Tag>
                      )}
                      <span className="ms-auto truncate text-xs text-muted-foreground">{number.friendly_name}</span>
                    </div>
                    {mayEdit ? (
                      <div className="mt-3 grid gap-3">
                        <PersonPicker
                          hideLabel
                          label={t('settings.person', 'Whose number {{number}} is', { number: number.phone_number })}
                          placeholder={t('settings.nobody', 'Nobody’s yet')}
                          people={people}
                          value={number.assigned_to}
                          onChange={(assigned_to) => change.mutate({ id: number.id, assigned_to })}
                        />
                        <Switch
                          label={t('settings.records', 'Record calls')}
                          help={t('settings.recordsHelp', 'Both sides hear it first')}
                          value={number.records_calls}
                          onChange={(records_calls) => change.mutate({ id: number.id, records_calls })}
                        />
                      </div>
                    ) : (
                      <div className="mt-2 text-muted-foreground">
                        {number.assigned_to ? <Person id={number.assigned_to} /> : t('settings.nobody', 'Nobody’s yet')}
                      </div>
                    )}
                  </li>
                )
              })}
            </ul>
          </div>
        )}
      </QueryView>
    </Sheet>
  )
}
