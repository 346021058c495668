import {
  Building2,
  CircleCheck,
  ClipboardList,
  Database as DatabaseIcon,
  File,
  FileText,
  Folder,
  FolderKanban,
  Handshake,
  PenTool,
  Users,
  type LucideIcon,
} from 'lucide-react'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { text, type Text } from '~/packages/core/text'
import type { Database } from '~/packages/db/database.types'

type TrashKind = {
  label: Text
  plural: Text
  icon: LucideIcon
  /** Its lists hear of what comes back by this name. */
  table: keyof Database['public']['Tables']
  /** What it takes to bring one back, or to end it. */
  module: ModuleKey
  level?: AccessLevel
}

/** What waits in the trash, by the names that the backend gives to it. */
export const trashKinds: Record<string, TrashKind> = {
  asset: {
    label: text('nav:file', 'File'),
    plural: text('files:trash.files', 'Files'),
    icon: File,
    table: 'assets',
    module: 'assets',
  },
  folder: {
    label: text('nav:folder', 'Folder'),
    plural: text('files:trash.folders', 'Folders'),
    icon: Folder,
    table: 'folders',
    module: 'assets',
  },
  design: {
    label: text('files:trash.design', 'Design'),
    plural: text('files:trash.designs', 'Designs'),
    icon: PenTool,
    table: 'workspace_design_projects',
    module: 'create',
  },
  contact: {
    label: text('nav:contact', 'Contact'),
    plural: text('files:trash.contacts', 'Contacts'),
    icon: Users,
    table: 'hub_contacts',
    module: 'crm',
  },
  company: {
    label: text('nav:company', 'Company'),
    plural: text('files:trash.companies', 'Companies'),
    icon: Building2,
    table: 'hub_companies',
    module: 'crm',
  },
  deal: {
    label: text('nav:deal', 'Deal'),
    plural: text('files:trash.deals', 'Deals'),
    icon: Handshake,
    table: 'hub_deals',
    module: 'crm',
  },
  project: {
    label: text('nav:project', 'Project'),
    plural: text('files:trash.projects', 'Projects'),
    icon: FolderKanban,
    table: 'projects',
    module: 'projects',
  },
  task: {
    label: text('nav:task', 'Task'),
    plural: text('files:trash.tasks', 'Tasks'),
    icon: CircleCheck,
    table: 'hub_tasks',
    module: 'projects',
  },
  form: {
    label: text('nav:form', 'Form'),
    plural: text('nav:forms', 'Forms'),
    icon: ClipboardList,
    table: 'hub_contact_forms',
    module: 'support',
  },
  page: {
    label: text('nav:wikiPage', 'Wiki page'),
    plural: text('files:trash.pages', 'Wiki'),
    icon: FileText,
    table: 'pages',
    module: 'knowledge',
    level: 'manage',
  },
  database: {
    label: text('files:trash.database', 'Database'),
    plural: text('files:trash.databases', 'Databases'),
    icon: DatabaseIcon,
    table: 'kb_databases',
    module: 'knowledge',
  },
}

type Trashed = { entity_type: string; metadata: { [fact: string]: unknown } }

/** Whether other things go with it. */
export const isFolder = ({ entity_type, metadata }: Trashed) => entity_type === 'folder' || metadata.is_folder === true
