/*
 * Shows a tag with the confirmation state of a workspace address and, while it is unconfirmed, a
 * button that opens the code dialog. The state comes from a query; a verified code makes that
 * query refresh, and the tag follows.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Tag } from '~/shared/ui/Tag'
import { workspaceEmailQuery } from './workspaceEmail'
import { WorkspaceEmailCode } from './WorkspaceEmailCode'

/** Says beside the stored address of a workspace whether it is confirmed, and lets administrators confirm it. */
export function WorkspaceEmailMark({ workspaceId, email }: { workspaceId: string; email: string }) {
  const { t } = useTranslation('welcome')
  const { data: isConfirmed } = useQuery(workspaceEmailQuery(workspaceId, email))
  // Kept apart from isConfirmed on purpose of order: the tag may turn green while the dialog is
  // still open, and the success message inside stays readable until onComplete closes it.
  const [isAsking, setAsking] = useState(false)
  // Undefined means not known yet, or not to be found out. Showing nothing avoids calling a
  // confirmed address unconfirmed.
  if (isConfirmed === undefined) return null
  return (
    <span className="flex items-center gap-2 text-sm">
      <Tag color={isConfirmed ? 'green' : 'amber'}>
        {isConfirmed ? t('address.isConfirmed', 'Confirmed') : t('address.isOpen', 'Not confirmed yet')}
      </Tag>
      {!isConfirmed && (
        <Button variant="link" size="sm" onClick={() => setAsking(true)}>
          {t('address.confirm', 'Confirm address')}
        </Button>
      )}
      {isAsking && (
        <Dialog
          size="sm"
          title={t('address.confirm', 'Confirm address')}
          text={t('address.where', 'A code goes to {{email}}.', { email })}
          onClose={() => setAsking(false)}
        >
          <div className="grid">
            <WorkspaceEmailCode workspaceId={workspaceId} email={email} onComplete={() => setAsking(false)} />
          </div>
        </Dialog>
      )}
    </span>
  )
}
