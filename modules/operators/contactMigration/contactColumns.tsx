/*
 * Defines the columns of the table of migrated contacts. They are a module constant, outside any
 * component, so the labels use `text` with a key and English wording instead of the translation
 * hook.
 */
import { text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Moment } from '~/shared/ui/Moment'
import type { MigratedContact } from './contactMigrationData'

/**
 * The count sits in the untyped raw data. A missing or non-numeric value becomes NaN and then 0,
 * so the cell shows a number either way; "3" and 3 both give 3.
 */
const workspacesOf = ({ raw_data }: MigratedContact) => Number(jsonObject(raw_data).workspace_count) || 0

/**
 * Only the email, position and ingestion date carry a `sort`, which names the field to order by.
 */
export const contactColumns: RecordColumn<MigratedContact>[] = [
  {
    id: 'email',
    label: text('admin:migration.email', 'Email address'),
    sort: 'email',
    width: 240,
    grow: 2,
    cell: ({ email }) => <span className="font-medium">{email}</span>,
  },
  {
    id: 'nickname',
    label: text('admin:migration.name', 'Name'),
    width: 180,
    grow: 2,
    cell: ({ nickname }) => nickname,
  },
  { id: 'plan', label: text('admin:migration.plan', 'Plan'), width: 100, cell: ({ top_plan }) => top_plan },
  { id: 'locale', label: text('admin:migration.language', 'Language'), width: 90, cell: ({ locale }) => locale },
  {
    id: 'workspaces',
    label: text('admin:migration.workspaces', 'Workspaces'),
    width: 100,
    isEnd: true,
    cell: workspacesOf,
  },
  {
    id: 'legacy_id',
    label: text('admin:migration.oldId', 'Old ID'),
    width: 110,
    cell: ({ legacy_user_id }) => legacy_user_id,
  },
  {
    id: 'sequential_id',
    label: text('admin:migration.position', 'Position'),
    sort: 'sequential_id',
    width: 100,
    isEnd: true,
    // Printed as a bare number, without the locale's digit grouping.
    cell: ({ sequential_id }) => sequential_id,
  },
  {
    id: 'ingested_at',
    label: text('admin:migration.cameOn', 'Brought over on'),
    sort: 'ingested_at',
    width: 110,
    stays: true,
    cell: ({ ingested_at }) => <Moment value={ingested_at} />,
  },
]
