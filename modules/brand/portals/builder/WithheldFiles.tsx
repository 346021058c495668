/*
 * Names the files that a portal withholds from its visitors and offers to ask for approval where
 * that would help. Each request goes through the shared approval flow, whose dialog is drawn below
 * the list. What is shown comes from the caller alone, so a request changes this list only once
 * the portal's blocks have been fetched again.
 */
import { TriangleAlert } from 'lucide-react'
import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { useApprovedAct } from '~/shared/flow/approvals/useApprovedAct'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

type Withheld = FunctionAnswer<'show-portal'>['withheld']

/**
 * Seven withheld files give five entries and the line '2 more are left out'; with five or fewer
 * that line is missing.
 */
const mostNamed = 5

/** Files that visitors don't get, with the way to change that. */
export function WithheldFiles({ files }: { files: Withheld }) {
  const { t } = useTranslation('portals')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const approved = useApprovedAct()
  // Matches by the start of the key, so every cached query whose key begins with 'portal-blocks'
  // becomes stale.
  const refresh = () => void queryClient.invalidateQueries({ queryKey: ['portal-blocks'] })
  // Has to stay below the hooks: React needs the same ones in each render, also when the list
  // becomes empty.
  if (files.length === 0) return null
  // Offered only for files with `needsApproval`; for the others the list just says that they may
  // not be shared.
  const ask = (file: Withheld[number]) =>
    void approved.attempt({
      kind: 'file_share',
      entityId: file.id,
      workspaceId,
      name: file.name,
      app: 'dam',
      facts: { file_name: file.name },
      act: refresh,
      // The reason is shown as it arrives, under a translated title.
      onFailed: (reason) =>
        showToast({
          kind: 'error',
          title: t('portal.notAsked', 'The request for approval could not be sent'),
          text: reason,
        }),
    })
  return (
    <>
      <ul className="mt-4 grid gap-2">
        {files.slice(0, mostNamed).map((file) => (
          <li key={file.id} className="grid gap-2">
            <p className="flex gap-3 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
              <TriangleAlert size={16} aria-hidden className="mt-0.5 shrink-0" />
              <span className="min-w-0 wrap-break-word">
                <b className="font-semibold">
                  {file.needsApproval
                    ? t('portal.needsApproval', '{{name}} needs approval.', { name: file.name })
                    : t('portal.notShared', '{{name}} may not be shared.', { name: file.name })}
                </b>{' '}
                {file.needsApproval
                  ? t('portal.onceApproved', 'Visitors see it once it is approved.')
                  : t('portal.leftOut', 'Visitors don’t see it.')}
              </span>
            </p>
            {file.needsApproval && (
              <Button onClick={() => ask(file)}>{t('portal.askForApproval', 'Ask for approval')}</Button>
            )}
          </li>
        ))}
      </ul>
      {files.length > mostNamed && (
        <p className="mt-2 text-sm text-amber-text">
          {t('portal.moreWithheld', {
            defaultValue_one: '{{count}} more is left out',
            defaultValue_other: '{{count}} more are left out',
            count: files.length - mostNamed,
          })}
        </p>
      )}
      {approved.dialog}
    </>
  )
}
