import { text, type Text } from '~/packages/core/text'
import type { DeletionMode } from './workspaceDeletion'

type Words = { when: Text; meaning: Text; action: Text; question: Text; afterMail: Text }

/** What each way to delete a workspace is called, where it is asked for and behind the mailed link. */
export const deletionWords: Record<DeletionMode, Words> = {
  standard: {
    when: text('ui-settings:workspace.dangerZone.later', 'In 30 days'),
    meaning: text(
      'ui-settings:workspace.dangerZone.laterText',
      'Everybody can go on working until then, and you can change your mind at any time.',
    ),
    action: text('ui-settings:workspace.dangerZone.deleteLater', 'Delete in 30 days'),
    question: text(
      'ui-settings:workspace.dangerZone.questionLater',
      'It is deleted in 30 days. Until then you can change your mind.',
    ),
    afterMail: text(
      'ui-settings:workspace.dangerZone.clickStandard',
      'Click the link within 24 hours to start the 30-day deletion window.',
    ),
  },
  gdpr_immediate: {
    when: text('ui-settings:workspace.dangerZone.now', 'At once, for good'),
    meaning: text(
      'ui-settings:workspace.dangerZone.nowText',
      'All records, files and messages of the workspace are gone for everybody. Nobody can bring them back.',
    ),
    action: text('ui-settings:workspace.dangerZone.deleteNow', 'Delete at once'),
    question: text(
      'ui-settings:workspace.dangerZone.questionNow',
      'All of it is gone at once, for everybody. This cannot be undone.',
    ),
    afterMail: text(
      'ui-settings:workspace.dangerZone.clickImmediate',
      'Click the link within 24 hours to permanently delete the workspace.',
    ),
  },
}
