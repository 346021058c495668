/*
 * Asks what the company does and what matters to it, then calls the backend function that writes a
 * set of policy drafts. The form's check guards the call, and the mutation gathers the workspace,
 * the chosen entity and the answers into one request. On success a toast tells how many were
 * drafted, the policies are refreshed and the dialog closes. On failure it stays open with the
 * answers in place.
 */
import { useMutation } from '@tanstack/react-query'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { addressOf } from '~/shared/companies/companies'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** Has a whole set of policies written, as drafts that HR looks through. */
export function PolicyGeneratorDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('policies')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { currentWorkspace } = useCurrentWorkspace()
  const { entities } = useSelectedEntity()
  // Only the industry is required, and spaces alone do not count. An empty entity means that the
  // drafts are for all entities.
  const form = useForm({ industry: '', focus: '', entity: '' }, ({ industry }) => ({
    industry: !industry.trim() && t('ai.noIndustry', 'Say what the company does'),
  }))
  const { values, field } = form
  const generate = useMutation({
    mutationFn: async () => {
      // Finds nothing when "All entities" is chosen. The id is then sent as null, the jurisdiction
      // as '', and the name falls back to that of the workspace and at last to a fixed text. With
      // an entity, the country of its address goes before its own jurisdiction field.
      const entity = entities.find(({ id }) => id === values.entity)
      // The workspace is read from caller() when the request is sent, not when the dialog is
      // drawn. A reply without a count is taken as 0.
      const {
        count = 0,
        isPlain,
        error,
      } = await callFunction('generate-policies', {
        workspace_id: caller().workspaceId,
        entity_id: entity?.id ?? null,
        entity_name: entity?.entity_name || currentWorkspace?.name || 'Our Company',
        jurisdiction: entity ? addressOf(entity).country || entity.jurisdiction : '',
        industry: values.industry,
        focus: values.focus,
      })
      // The function can report a refusal inside its reply. Throwing turns that into a failed
      // mutation, so the failure title applies and the success steps below do not run.
      if (error) throw refusal(error)
      return { count, isPlain }
    },
    // The count picks the singular or plural text: 1 gives "1 policy drafted", 4 gives "4 policies
    // drafted". The second line of the toast appears only when the reply says that the drafts are
    // plain ones.
    onSuccess: async ({ count, isPlain }) => {
      showToast({
        title: t('ai.generated', {
          defaultValue_one: '{{count}} policy drafted',
          defaultValue_other: '{{count}} policies drafted',
          count,
        }),
        text: isPlain
          ? t(
              'ai.plain',
              'AI is not available here yet, so these are plain drafts. Check them before you publish them.',
            )
          : undefined,
      })
      // Awaited before closing, and the mutation counts as pending until this handler ends. The
      // button thus keeps its loading state during the refresh, and a second set cannot be asked
      // for by impatience once the first is written.
      await refresh('compliance_policies')
      onClose()
    },
    meta: { failureTitle: t('ai.failed', 'Failed to generate policies') },
  })
  return (
    <Dialog
      title={t('ai.title', 'Draft policies with AI')}
      text={t('ai.text', 'They begin as drafts. Nobody sees them before you publish them.')}
      onClose={onClose}
      action={{
        label: t('ai.action', 'Draft policies'),
        loading: generate.isPending,
        // The request starts only if check() returns true, so a blank industry stops here.
        onClick: () => form.check() && generate.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField
          {...field('industry')}
          required
          label={t('ai.industry', 'What does the company do?')}
          placeholder={t('ai.industryExample', 'Makes and sells ceramics')}
        />
        <Textarea {...field('focus')} rows={3} label={t('ai.focus', 'What matters most?')} />
        {entities.length > 0 && (
          <Select
            {...field('entity')}
            label={t('company', 'Entity')}
            options={[
              { value: '', label: t('everybody', 'All entities') },
              ...entities.map(({ id, entity_name }) => ({ value: id, label: entity_name })),
            ]}
          />
        )}
      </div>
    </Dialog>
  )
}
