import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { fixNotice } from '~/packages/core/customers/fixNotice'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { MarkedText } from '~/shared/ui/MarkedText'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { ciraloSettingsQuery, saveFixNotice } from './ciraloData'

const when = text(
  'support:autoFix.noticeText',
  'When Ciralo sends <code>fix.released</code>, the ticket is marked Resolved and the customer is notified with this message.',
)

/** What customers hear when their error is fixed. */
export function ResolveNotificationCard() {
  const { t } = useTranslation('support')
  const settings = useQuery(ciraloSettingsQuery(useWorkspaceId()))
  return (
    <FormSection columns={1} title={t('autoFix.notice', 'Customer notification on resolve')}>
      <p className="text-sm text-muted-foreground">
        <MarkedText text={t(when.key, when.english)} marks={{ code: <code className="text-xs" /> }} />
      </p>
      <QueryView query={settings} size="panel">
        {({ notice }) => <NoticeForm key={notice} saved={notice} />}
      </QueryView>
    </FormSection>
  )
}

function NoticeForm({ saved }: { saved: string | null }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const usual = t(fixNotice.key, fixNotice.english)
  /** Null for the usual text, which may arrive later in the language of the page. */
  const [typed, setTyped] = useState(saved)
  const notice = typed?.trim() && typed !== usual ? typed.trim() : null
  const save = useMutation({
    mutationFn: () => saveFixNotice(workspaceId, notice),
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['ciralo-settings'] })
      showToast({ title: t('autoFix.noticeSaved', 'Changes saved') })
    },
    meta: { failureTitle: t('autoFix.noticeNotSaved', 'The changes could not be saved') },
  })
  return (
    <form action={() => save.mutate()} className="grid grid-cols-1 gap-3">
      <Textarea
        label={t('autoFix.message', 'Message')}
        help={t(
          'autoFix.usualHelp',
          'The usual text reaches each customer in their language, your own as you write it.',
        )}
        rows={7}
        maxLength={5000}
        value={typed ?? usual}
        onChange={setTyped}
      />
      <div className="flex flex-wrap gap-2">
        <Button type="submit" variant="primary" disabled={notice === saved} loading={save.isPending}>
          {t('common:saveChanges', 'Save changes')}
        </Button>
        {notice !== null && <Button onClick={() => setTyped(null)}>{t('autoFix.usual', 'The usual text')}</Button>}
      </div>
    </form>
  )
}
