/*
 * Lists the rights in groups for the role form, and works out the new list when one right is given
 * or taken. A dot in an area marks a part of a wider right: workspaces.view is a part of
 * workspaces. withRight finds parts in rightGroups, so a part that is not listed there would not
 * stay behind when its wider right is taken. The area words are also what is stored for a role, so
 * renaming one here does not change roles already saved.
 */
import { text, type Text } from '~/packages/core/text'

/**
 * The area is the word that is stored and compared, and is never translated. label and help are
 * translated only where they are shown.
 */
type Right = { area: string; label: Text; help: Text }

/** What roles on the platform can open, as it belongs together. The database asks for the same words. */
export const rightGroups: { title: Text; rights: Right[] }[] = [
  {
    title: text('admin:rights.companies', 'Companies and people'),
    rights: [
      {
        area: 'workspaces.view',
        label: text('admin:rights.lookAtWorkspaces', 'Look at workspaces'),
        help: text('admin:rights.lookAtWorkspacesText', 'See members and settings, and change nothing'),
      },
      {
        area: 'workspaces',
        label: text('admin:rights.workspaces', 'Workspaces'),
        help: text('admin:rights.workspacesText', 'Rename, suspend and delete them'),
      },
      {
        area: 'people',
        label: text('admin:rights.people', 'Accounts'),
        help: text('admin:rights.peopleText', 'Correct profiles, send sign-in links'),
      },
      {
        area: 'support_views',
        label: text('admin:rights.supportViews', 'Support views'),
        help: text('admin:rights.supportViewsText', 'See a workspace as its members do'),
      },
      {
        area: 'enquiries',
        label: text('admin:rights.enquiries', 'Demo requests'),
        help: text('admin:rights.enquiriesText', 'Read and answer what people ask on the website'),
      },
      {
        area: 'print_orders',
        label: text('admin:rights.printOrders', 'Print orders'),
        help: text('admin:rights.printOrdersText', 'Read what shops have printed, and what was refused'),
      },
    ],
  },
  {
    title: text('admin:rights.product', 'Product'),
    rights: [
      {
        area: 'announcements',
        label: text('admin:rights.announcements', 'Announcements'),
        help: text('admin:rights.announcementsText', 'Tell everybody what is new'),
      },
      {
        area: 'platform_mail',
        label: text('admin:rights.mail', 'Campaigns'),
        help: text('admin:rights.mailText', 'Write to the people of all workspaces'),
      },
      {
        area: 'templates',
        label: text('admin:rights.templates', 'Templates'),
        help: text('admin:rights.templatesText', 'Change what all workspaces find'),
      },
      {
        area: 'short_videos',
        label: text('admin:rights.shortVideos', 'Short videos'),
        help: text('admin:rights.shortVideosText', 'Coach and testers'),
      },
    ],
  },
  {
    title: text('admin:rights.platform', 'Platform'),
    rights: [
      {
        area: 'figures',
        label: text('admin:rights.figures', 'Figures'),
        help: text('admin:rights.figuresText', 'Read how the platform runs and what AI costs'),
      },
      {
        area: 'health',
        label: text('admin:rights.health', 'Health'),
        help: text('admin:rights.healthText', 'Also close warnings, and create service tokens'),
      },
      {
        area: 'functions',
        label: text('admin:rights.functions', 'Functions and apps'),
        help: text('admin:rights.functionsText', 'Choose what the server runs, and connect companion apps'),
      },
      {
        area: 'phones',
        label: text('admin:rights.phones', 'Phones'),
        help: text('admin:rights.phonesText', 'Numbers, countries and senders'),
      },
      {
        area: 'credentials',
        label: text('admin:rights.credentials', 'Keys'),
        help: text('admin:rights.credentialsText', 'Set the keys for outside services'),
      },
      {
        area: 'automations',
        label: text('admin:rights.automations', 'Automations'),
        help: text('admin:rights.automationsText', 'Pause them in all workspaces'),
      },
      {
        area: 'platform',
        label: text('admin:rights.settings', 'Settings'),
        help: text('admin:rights.settingsText', 'Change what applies to all workspaces'),
      },
      {
        area: 'operators',
        label: text('admin:rights.operators', 'Operators'),
        help: text('admin:rights.operatorsText', 'Assign roles, and choose what they may do'),
      },
      {
        area: 'purge',
        label: text('admin:rights.purge', 'Delete for good'),
        help: text('admin:rights.purgeText', 'What nobody can bring back'),
      },
    ],
  },
]

/** What a role opens once one right is given or taken. Of a wider right that is taken the parts stay, such as looking. */
export function withRight(areas: readonly string[], area: string, isOn: boolean): string[] {
  // The dot keeps apart names that merely begin alike: for platform the test is 'platform.', which
  // platform_mail does not pass. The right itself does not pass either, so it needs its own
  // comparison below.
  const isPart = (one: string) => one.startsWith(`${area}.`)
  // Removes the right and its parts in either case, so giving a right twice leaves no duplicate,
  // and no part stays listed beside the wider right. A wider right is not touched by its part: for
  // workspaces.view, an entry workspaces stays. filter makes a new array, so the caller's list is
  // unchanged.
  const others = areas.filter((one) => one !== area && !isPart(one))
  // The right goes to the end, so the order is not kept: giving workspaces to ['workspaces',
  // 'people'] results in ['people', 'workspaces']. Compare such lists with hasSameRights, not by
  // position.
  if (isOn) return [...others, area]
  // Parts are looked up in rightGroups because a role with the wider right need not list them.
  // Taking workspaces from ['workspaces', 'people'] leaves ['people'], and the lookup adds
  // workspaces.view.
  const listed = rightGroups.flatMap(({ rights }) => rights.map((right) => right.area))
  // A right without parts is simply gone: taking people from ['people'] gives an empty list. The
  // parts are added whether or not areas held the wider right, so pass false only for a right that
  // is on.
  return [...others, ...listed.filter(isPart)]
}
