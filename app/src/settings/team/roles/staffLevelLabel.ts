import { accessLevelLabels } from '~/packages/core/rights/moduleCatalogue'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { text, type Text } from '~/packages/core/text'

/** Where everybody has pages of their own, such as leave and payslips, a level is about those of others. */
const staffModules: ModuleKey[] = ['hr']

const staffLevels: Record<AccessLevel, Text> = {
  none: text('ui-settings:team.override.staffLevel.user', 'Own data only'),
  view: text('ui-settings:team.override.staffLevel.adminView', 'See everyone’s'),
  contribute: text('ui-settings:team.override.staffLevel.adminEdit', 'Edit everyone’s'),
  manage: text('ui-settings:team.override.staffLevel.adminDelete', 'Edit and delete everyone’s'),
  admin: text('ui-settings:team.override.staffLevel.adminFull', 'Everything, with settings'),
}

export const staffLevelLabel = (module: ModuleKey, level: AccessLevel): Text =>
  (staffModules.includes(module) ? staffLevels : accessLevelLabels)[level]
