/*
 * Reads forms, their counts and their versions, and creates, copies, closes and deletes forms. The
 * keys of the form queries start with contact-forms, and the mutations invalidate that prefix, so
 * lists, single forms and recent counts are refreshed together. Deleting only sets deleted_at,
 * which is why the form queries ask for rows where it is null.
 */
import { freeCopyName } from '~/shared/records/copyNames'
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { changeRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { contentOf, type ContactForm } from './forms'

/**
 * In milliseconds: 720 hours are 30 days.
 */
const month = 720 * 3600_000
/**
 * A function, so that the limit moves on with each fetch and does not stay at the time the module
 * was loaded.
 */
const monthAgo = () => new Date(Date.now() - month).toISOString()

export type ListedForm = ContactForm & { total: number; recent: number; latest_at: string | null }

/** All forms of a workspace, with how much came in by each. */
export const formsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['contact-forms', 'list', workspaceId],
    queryFn: async ({ signal }): Promise<ListedForm[]> => {
      // The two requests run side by side. Either one failing rejects the whole query, so a list
      // never shows zeros in place of counts that failed to load.
      const [{ data: forms }, { data: counts }] = await Promise.all([
        backendClient
          .from('hub_contact_forms')
          .select()
          .eq('workspace_id', workspaceId)
          .is('deleted_at', null)
          .order('created_at', { ascending: false })
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .rpc('count_form_submissions', { p_workspace_id: workspaceId, p_since: monthAgo() })
          .abortSignal(signal)
          .throwOnError(),
      ])
      const byForm = new Map(counts.map((count) => [count.form_id, count]))
      return forms.map((form) => {
        // A form without a row among the counts gets 0, 0 and null.
        const { total = 0, recent = 0, latest_at = null } = byForm.get(form.id) ?? {}
        return { ...form, total, recent, latest_at }
      })
    },
    enabled: workspaceId !== '',
  })

export const formQuery = (id: string) =>
  queryOptions({
    queryKey: ['contact-forms', 'one', id],
    queryFn: async ({ signal }) => {
      // maybeSingle gives null, not an error, when the form does not exist or has been deleted.
      const { data } = await backendClient
        .from('hub_contact_forms')
        .select()
        .eq('id', id)
        .is('deleted_at', null)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: id !== '',
  })

/** How many people have sent a form in the last 30 days. */
export function useRecentSubmissionCount(formId: string | undefined, enabled = true) {
  // The key lies under contact-forms, so the mutations below refresh this count too. With a
  // staleTime of 0, a component that mounts later fetches it again.
  return useQuery({
    queryKey: ['contact-forms', 'recent-submission-count', formId],
    queryFn: async ({ signal }) => {
      if (!formId) return 0
      // head asks for the count alone, without sending rows. Spam is not counted.
      const { count } = await backendClient
        .from('hub_form_submissions')
        .select('id', { count: 'exact', head: true })
        .eq('form_id', formId)
        .is('is_spam', false)
        .gte('created_at', monthAgo())
        .abortSignal(signal)
        .throwOnError()
      return count ?? 0
    },
    staleTime: 0,
    enabled: enabled && Boolean(formId),
  })
}

/** What was published of a form, the newest first. */
export function useContactFormVersions(formId: string | undefined) {
  // This key is not under contact-forms, so refreshing the forms leaves the versions alone.
  return useQuery({
    queryKey: ['contact-form-versions', formId],
    queryFn: async ({ signal }) => {
      if (!formId) return []
      const { data } = await backendClient
        .from('hub_contact_form_versions')
        .select()
        .eq('form_id', formId)
        .order('version_number', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      // The content goes last, so its normalized fields, settings and styling replace the raw
      // columns, while columns such as the id and version number remain.
      return data.map((version) => ({ ...version, ...contentOf(version) }))
    },
  })
}
export type FormVersion = NonNullable<ReturnType<typeof useContactFormVersions>['data']>[number]

type NewForm = Database['public']['Tables']['hub_contact_forms']['Insert']

export function useFormChanges() {
  const { t } = useTranslation('forms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const caller = useCaller()
  // Returns the promise of the invalidation, so a mutation stays pending until the queries in use
  // have been fetched again.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['contact-forms'] })
  const insert = async (form: Omit<NewForm, 'workspace_id'>) => {
    // The workspace is read at the moment of saving and goes last, so the passed form cannot set
    // another one.
    const row = { ...form, workspace_id: caller().workspaceId }
    const { data } = await backendClient.from('hub_contact_forms').insert(row).select().single().throwOnError()
    return data
  }
  const createForm = useMutation({
    mutationFn: insert,
    onSuccess: refresh,
    meta: { failureTitle: t('notCreated', 'The form could not be created') },
  })
  /** Whoever gets mail of the first one gets none of the second by themselves. */
  const duplicateForm = useMutation({
    mutationFn: async (source: ContactForm) => {
      // The names come through the query cache, and freeCopyName needs them to find one not in
      // use.
      const forms = await queryClient.fetchQuery(formsQuery(workspaceId))
      const names = forms.map(({ name }) => name)
      // The columns are listed one by one on purpose of what is absent: published_version and
      // is_active are not copied, so the publishing state of the source does not carry over.
      return insert({
        name: freeCopyName(source.name, names),
        description: source.description,
        fields: source.fields,
        settings: source.settings,
        styling: source.styling,
        success_message: source.success_message,
        redirect_url: source.redirect_url,
        create_contact: source.create_contact,
        default_status: source.default_status,
        default_source: source.default_source,
      })
    },
    onSuccess: refresh,
    meta: { failureTitle: t('notDuplicated', 'The form could not be duplicated') },
  })
  // A closed form keeps its published_version; formStateOf tells it from a draft by that.
  const closeForm = useMutation({
    mutationFn: async (id: string) => {
      // An update that matches no row is not an error to the database. The select returns the
      // changed rows, so requireChanged gets an empty array in that case.
      const { data } = await backendClient
        .from('hub_contact_forms')
        .update({ is_active: false })
        .eq('id', id)
        .select('updated_at')
        .throwOnError()
      return requireChanged(data)[0]
    },
    onSettled: refresh,
    meta: { failureTitle: t('notClosed', 'The form could not be taken down') },
  })
  // Refreshes on failure as well, since the form may have been changed elsewhere and the list be
  // out of date. closeForm does the same.
  const deleteForm = useMutation({
    mutationFn: (id: string) => changeRow('hub_contact_forms', id, { deleted_at: new Date().toISOString() }),
    onSettled: refresh,
    meta: { failureTitle: t('notDeleted', 'The form could not be deleted') },
  })
  return { createForm, duplicateForm, closeForm, deleteForm }
}
