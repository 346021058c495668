import { useQuery, useQueryClient } from '@tanstack/react-query'
import { readTemplate, templateNamesQuery } from '~/modules/growth/services/mailTemplates'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery } from '~/packages/core/people/profilesData'
import type { ComposerTemplates } from '~/shared/writing/composer/composedMail'

/** The templates of the company, with the words of whoever writes in place of the sender's fields. */
export function useMailTemplates(workspaceId: string): ComposerTemplates {
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { data: names = [] } = useQuery(templateNamesQuery(workspaceId))
  return {
    names,
    read: async (id) => {
      const [{ subject, body }, profile, fields] = await Promise.all([
        readTemplate(id),
        queryClient.ensureQueryData(profileQuery(userId)),
        import('~/packages/core/marketing/senderFields'),
      ])
      const sender = fields.buildSenderMergeFields(profile)
      return {
        subject: fields.fillSenderText(subject ?? '', sender),
        body: fields.fillSenderMarkup(body ?? '', sender),
      }
    },
  }
}
