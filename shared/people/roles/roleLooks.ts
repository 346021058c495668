import {
  Bot,
  Building,
  Crown,
  Eye,
  HeartHandshake,
  Landmark,
  Pencil,
  ScanSearch,
  ShieldCheck,
  UserPen,
  UsersRound,
  type LucideIcon,
} from 'lucide-react'
import type { WorkspaceRole } from '~/packages/core/rights/roles'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

type RoleLook = { description: Text; tone: Tone; icon: LucideIcon }

/** What each role is for, and how it is recognised. */
export const roleLooks: Record<WorkspaceRole, RoleLook> = {
  owner: {
    description: text('common:roles.description.owner', 'Full control over the workspace. Cannot be removed.'),
    tone: 'amber',
    icon: Crown,
  },
  admin: {
    description: text(
      'common:roles.description.admin',
      'Full access to enabled modules, workspace settings, and members.',
    ),
    tone: 'blue',
    icon: ShieldCheck,
  },
  editor: {
    description: text(
      'common:roles.description.editor',
      'Can create, edit, and collaborate across enabled modules. Cannot manage workspace settings.',
    ),
    tone: 'blue',
    icon: Pencil,
  },
  viewer: {
    description: text(
      'common:roles.description.viewer',
      'Can browse and use permitted published or shared content. Cannot create, edit, or delete.',
    ),
    tone: 'neutral',
    icon: Eye,
  },
  group_admin: {
    description: text(
      'common:roles.description.group_admin',
      'Can manage work and access within assigned groups. Cannot manage workspace-wide settings.',
    ),
    tone: 'teal',
    icon: UsersRound,
  },
  group_contributor: {
    description: text(
      'common:roles.description.group_contributor',
      'Can create and edit within assigned groups. Cannot manage workspace-wide settings.',
    ),
    tone: 'purple',
    icon: UserPen,
  },
  api_user: {
    description: text('common:roles.description.api_user', 'Programmatic access for integrations.'),
    tone: 'purple',
    icon: Bot,
  },
  hr_admin: {
    description: text('common:roles.description.hr_admin', 'Works like an editor, and manages people and their pay.'),
    tone: 'pink',
    icon: HeartHandshake,
  },
  billing_admin: {
    description: text('common:roles.description.billing_admin', 'Works like an editor, and manages finance.'),
    tone: 'green',
    icon: Landmark,
  },
  auditor: {
    description: text('common:roles.description.auditor', 'Can read every module, and change nothing.'),
    tone: 'neutral',
    icon: ScanSearch,
  },
  department_admin: {
    description: text('common:roles.description.department_admin', 'Works like an editor, for one department.'),
    tone: 'teal',
    icon: Building,
  },
}

/** The categories in which the roles are shown. */
export const roleCategories: { id: string; label: Text; roles: WorkspaceRole[] }[] = [
  {
    id: 'administrative',
    label: text('ui-settings:roles.administrative', 'Administration'),
    roles: ['owner', 'admin'],
  },
  { id: 'standard', label: text('ui-settings:roles.standard', 'Everyday work'), roles: ['editor', 'viewer'] },
  {
    id: 'group_scoped',
    label: text('ui-settings:roles.groupScoped', 'Work in groups'),
    roles: ['group_admin', 'group_contributor'],
  },
  {
    id: 'specialized',
    label: text('ui-settings:roles.specialized', 'Special tasks'),
    roles: ['hr_admin', 'billing_admin', 'department_admin', 'auditor', 'api_user'],
  },
]
