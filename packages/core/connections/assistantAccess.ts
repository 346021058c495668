import { text, type Text } from '~/packages/core/text'

/** What people may let an assistant read, by subject. */
export const assistantSubjects = ['customers', 'work', 'projects', 'files'] as const
export type AssistantSubject = (typeof assistantSubjects)[number]

export const subjectWords: Record<AssistantSubject, { label: Text; help: Text }> = {
  customers: {
    label: text('ui-settings:mcp.customers', 'Customers'),
    help: text('ui-settings:mcp.customersHelp', 'Contacts, companies and deals, with what was written and said'),
  },
  work: {
    label: text('ui-settings:mcp.work', 'Work'),
    help: text('ui-settings:mcp.workHelp', 'Tasks'),
  },
  projects: {
    label: text('ui-settings:mcp.projects', 'Projects'),
    help: text('ui-settings:mcp.projectsHelp', 'Their names, descriptions and dates'),
  },
  files: {
    label: text('ui-settings:mcp.files', 'Files'),
    help: text('ui-settings:mcp.filesHelp', 'What they are called and where they lie, not what is in them'),
  },
}
