/*
 * Loads the operators and shows them in a table whose row menu can mail, change or remove each of
 * them. OperatorsTab holds the state of the two dialogs, useOperatorMenu turns a row into menu
 * entries, and OperatorTable only draws what it is given. Writes go through useOperatorActions,
 * which invalidates the query behind the table, so no row is changed by hand here.
 */
import { useQuery } from '@tanstack/react-query'
import { Eye, KeyRound, Plus, UserCog, UserX } from 'lucide-react'
import { useState } from 'react'
import { platformRolesQuery } from '~/modules/operators/services/platformRoles'
import { useRoleLabel } from '~/modules/operators/users/roles/useRoleLabel'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { MfaStatusBadge } from './MfaStatusBadge'
import { NewOperatorDialog } from './NewOperatorDialog'
import { operatorsQuery, type Operator } from './operatorsData'
import { SectionsDialog } from './SectionsDialog'
import { useOperatorActions } from './useOperatorActions'

/**
 * Using || lets an empty display name fall through to the address as well. The final empty string
 * means that sorting and avatars always get a string.
 */
const nameOf = ({ display_name, user_email }: Operator) => display_name || user_email || ''

/** The people who run the platform. */
export function OperatorsTab() {
  const { t } = useTranslation('admin')
  // Holds the operator whose sections are being edited; undefined means that the dialog is closed.
  // It mounts afresh at each opening, so it starts from that operator's hidden_sections.
  const [hidden, setHidden] = useState<Operator>()
  const [isAdding, setAdding] = useState(false)
  const menuOf = useOperatorMenu(setHidden)
  return (
    <>
      <div className="flex shrink-0 justify-end px-4 py-3 md:px-6">
        <Button icon={Plus} onClick={() => setAdding(true)}>
          {t('operators.add', 'Add operator')}
        </Button>
      </div>
      <QueryView query={useQuery(operatorsQuery)} errorTitle={t('operators.failed', 'Operators could not be loaded')}>
        {(operators) => <OperatorTable operators={operators} menuOf={menuOf} />}
      </QueryView>
      {hidden && <SectionsDialog operator={hidden} onClose={() => setHidden(undefined)} />}
      {isAdding && <NewOperatorDialog onClose={() => setAdding(false)} />}
    </>
  )
}

/**
 * Returns a function from a row to its menu, so the queries and mutations are set up once for the
 * table and not once for each row. hideSections only opens the dialog; nothing is saved by it.
 */
function useOperatorMenu(hideSections: (operator: Operator) => void) {
  const { t } = useTranslation('admin')
  const userId = useUserId()
  // Until the roles have loaded the list is empty, and so is the role submenu.
  const { data: roles = [] } = useQuery(platformRolesQuery)
  const labelOf = useRoleLabel()
  const { sendReset, changeRole, remove } = useOperatorActions()
  // Nothing is removed until the question is answered with yes. mutate returns no promise, so a
  // failed removal needs no catch here.
  const askToRemove = async (operator: Operator) => {
    const isMeant = await askToConfirm({
      title: t('operators.removeAsk', 'Take {{name}}’s access to the platform away?', { name: nameOf(operator) }),
      text: t('operators.removeText', 'Their account stays, with all workspaces that they belong to.'),
      action: t('operators.removeNow', 'Take access away'),
      danger: true,
    })
    if (isMeant) remove.mutate(operator)
  }
  // In the row of the signed-in user the id comparisons give false, and false takes the place of
  // the entry: password email, role, false, 'line', false. So people can neither hide sections
  // from themselves nor remove themselves through this menu. In other rows all five places are
  // filled.
  return (operator: Operator): MenuEntry[] => [
    {
      label: t('operators.passwordMail', 'Send password email'),
      icon: KeyRound,
      onSelect: () => sendReset.mutate(operator),
    },
    {
      label: t('operators.role', 'Role'),
      icon: UserCog,
      entries: roles.map(({ role }) => ({
        label: labelOf(role),
        checked: operator.role === role,
        // Passes the whole operator, since the write needs the row's id and the log entry needs
        // the user's id and address.
        onSelect: () => changeRole.mutate({ operator, role }),
      })),
    },
    operator.user_id !== userId && {
      label: t('operators.sections', 'Sections…'),
      icon: Eye,
      onSelect: () => hideSections(operator),
    },
    'line',
    operator.user_id !== userId && {
      label: t('operators.removeIt', 'Take access away…'),
      icon: UserX,
      danger: true,
      onSelect: () => void askToRemove(operator),
    },
  ]
}

/**
 * Getting menuOf from outside keeps the table free of mutations and dialogs.
 */
type TableProps = { operators: Operator[]; menuOf: (operator: Operator) => MenuEntry[] }

function OperatorTable({ operators, menuOf }: TableProps) {
  const { t } = useTranslation('admin')
  const labelOf = useRoleLabel()
  return (
    <DataTable
      label={t('userManagement.operators', 'Operators')}
      rows={operators}
      nameOf={nameOf}
      menuOf={menuOf}
      columns={[
        {
          id: 'name',
          label: t('userManagement.name', 'Name'),
          width: 200,
          grow: 2,
          sortBy: nameOf,
          cell: (operator) => (
            <span className="flex min-w-0 items-center gap-2.5 font-medium">
              <Avatar name={nameOf(operator)} url={operator.avatar_url} size={20} />
              <span className="truncate">{nameOf(operator)}</span>
            </span>
          ),
        },
        {
          id: 'email',
          label: t('userManagement.address', 'Address'),
          width: 220,
          grow: 2,
          // The bdi element keeps the left-to-right address from being reordered within a
          // right-to-left text.
          cell: ({ user_email }) => <bdi>{user_email}</bdi>,
        },
        {
          id: 'role',
          label: t('operators.role', 'Role'),
          width: 140,
          stays: true,
          // Sorts by the label that the cell shows, not by the stored word, so the order can
          // differ from one language to another.
          sortBy: ({ role }) => labelOf(role),
          cell: ({ role }) => labelOf(role),
        },
        {
          id: 'mfa',
          label: t('operators.secondFactor', 'Second factor'),
          width: 120,
          stays: true,
          // Turns the flag into a number for sorting: true gives 1, while false and a missing
          // value both give 0.
          sortBy: ({ has_mfa }) => (has_mfa ? 1 : 0),
          cell: ({ has_mfa }) => <MfaStatusBadge hasMfa={has_mfa} />,
        },
        {
          id: 'hidden',
          label: t('operators.hidden', 'Hidden sections'),
          width: 130,
          isEnd: true,
          // A length of 0 becomes null, so the cell stays empty instead of showing a zero; two
          // hidden sections show as 2.
          cell: ({ hidden_sections }) => hidden_sections.length || null,
        },
        {
          id: 'seen',
          label: t('operators.signedIn', 'Last sign-in'),
          width: 110,
          sortBy: ({ last_sign_in_at }) => last_sign_in_at,
          // Where there is no sign-in, the empty value itself is returned, and React draws nothing
          // for null or undefined.
          cell: ({ last_sign_in_at }) => last_sign_in_at && <Moment value={last_sign_in_at} />,
        },
      ]}
      listRow={(operator) => ({
        mark: <Avatar name={nameOf(operator)} url={operator.avatar_url} size={36} />,
        title: nameOf(operator),
        detail: labelOf(operator.role),
        badge: <MfaStatusBadge hasMfa={operator.has_mfa} />,
      })}
    />
  )
}
