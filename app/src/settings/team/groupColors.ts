import { text } from '~/packages/core/text'

/** What a group or a role of the workspace's own can be recognised by. */
export const groupColors = [
  { label: text('ui-settings:colors.red', 'Red'), value: '#EF4444' },
  { label: text('ui-settings:colors.amber', 'Amber'), value: '#F59E0B' },
  { label: text('ui-settings:colors.green', 'Green'), value: '#10B981' },
  { label: text('ui-settings:colors.blue', 'Blue'), value: '#3B82F6' },
  { label: text('ui-settings:colors.purple', 'Purple'), value: '#8B5CF6' },
  { label: text('ui-settings:colors.pink', 'Pink'), value: '#EC4899' },
  { label: text('ui-settings:colors.cyan', 'Cyan'), value: '#06B6D4' },
  { label: text('ui-settings:colors.orange', 'Orange'), value: '#F97316' },
  { label: text('ui-settings:colors.gray', 'Gray'), value: '#6B7280' },
]
