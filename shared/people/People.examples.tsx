import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { FileInvitees } from './inviting/FileInvitees'
import { mapMemberCsvRows, type MemberTable } from './inviting/invitees'
import { InviteRun } from './inviting/InviteRun'
import { LiveAvailabilityCard } from './LiveAvailabilityCard'
import { MemberLeaveControl } from './MemberLeaveControl'
import { RoleBadge } from './roles/RoleBadge'
import { roleChoices } from './roles/roleChoices'

const own = [{ id: 'kiln', name: 'Kiln keeper', color: '#c2571a' }]

const around = ['Maya Okafor', 'Jonas Lind', 'Aiko Maeda'].map((display_name, index) => ({
  user_id: display_name,
  display_name,
  avatar_url: null,
  last_active_at: new Date(Date.now() - index * 3 * 3_600_000).toISOString(),
}))

const table: MemberTable = {
  columns: [
    { place: 0, name: 'Mail', field: 'email', samples: ['lina@kiln.example'] },
    { place: 1, name: 'Desk', field: 'skip', samples: ['4'] },
  ],
  rawRows: [
    ['lina@kiln.example', '4'],
    ['tomas@kiln', '7'],
  ],
  firstLine: 2,
  isKnown: false,
}

export default function PeopleExamples() {
  const { t } = useTranslation('ui-settings')
  const [role, setRole] = useState('editor')
  const [columns, setColumns] = useState(table.columns)
  const [without, setWithout] = useState<number[]>([])
  return (
    <div className="grid gap-5">
      <div className="flex flex-wrap gap-4 text-sm">
        <RoleBadge held={{ role: 'admin' }} />
        <RoleBadge held={{ role: 'viewer' }} />
        <RoleBadge held={{ role: 'viewer' }} own={own[0]} />
      </div>
      <Select label="Role" options={roleChoices(t, false, own)} value={role} onChange={setRole} />
      <LiveAvailabilityCard members={around} present={new Set(['Maya Okafor'])} onSelectMember={() => undefined} />
      <MemberLeaveControl onLeave={() => undefined} />
      <FileInvitees
        people={mapMemberCsvRows(table, columns).filter(({ line }) => !without.includes(line))}
        otherRole={<RoleBadge held={{ role: 'editor' }} />}
        columns={columns}
        isKnown={false}
        onColumns={setColumns}
        onRemove={(line) => setWithout([...without, line])}
      />
      <InviteRun
        run={{
          status: 'done',
          total: 3,
          sent: 2,
          failed: [{ person: { email: 'jo@kiln.example', role: 'editor' }, reason: 'member' }],
        }}
        onAgain={() => undefined}
        onClose={() => undefined}
      />
    </div>
  )
}
