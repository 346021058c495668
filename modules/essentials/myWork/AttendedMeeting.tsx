import { useState } from 'react'
import {
  type PendingMeeting,
  useConfirmMeetingAttendance,
} from '~/modules/meetings/services/attendance/useMeetingAttendance'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Moment } from '~/shared/ui/Moment'
import { WorkRow } from './WorkRow'

/** Asks whether a meeting counts as hours, and for whom. */
export function AttendedMeeting({ meeting }: { meeting: PendingMeeting }) {
  const { t, i18n } = useTranslation('essentials')
  const [isBillable, setBillable] = useState(false)
  const answer = useConfirmMeetingAttendance(t('myWork.attendanceNotSaved', 'Your answer could not be saved'))
  const minutes = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute', unitDisplay: 'short' })
  // The row stays until the list is there without it.
  const isBusy = answer.isPending || answer.isSuccess
  return (
    <WorkRow
      title={meeting.title}
      detail={
        <>
          <Moment value={meeting.startedAt} /> · {minutes.format(Math.round(meeting.durationSeconds / 60))}
        </>
      }
      actions={
        <span className="flex shrink-0 items-center gap-1 ps-2">
          <span className="ps-4 pe-2 max-sm:hidden">
            <Checkbox label={t('myWork.billable', 'Billable')} value={isBillable} onChange={setBillable} />
          </span>
          <Button
            size="sm"
            variant="ghost"
            disabled={isBusy}
            onClick={() => answer.mutate({ meeting, response: 'declined' })}
          >
            {t('myWork.noHours', 'No hours')}
          </Button>
          <Button
            size="sm"
            disabled={isBusy}
            onClick={() => answer.mutate({ meeting, response: 'confirmed', isBillable })}
          >
            {t('myWork.logHours', 'Log hours')}
          </Button>
          <span className="sm:hidden">
            <MoreMenu
              name={meeting.title}
              entries={[
                {
                  label: t('myWork.logBillable', 'Log billable hours'),
                  disabled: isBusy,
                  onSelect: () => answer.mutate({ meeting, response: 'confirmed', isBillable: true }),
                },
              ]}
            />
          </span>
        </span>
      }
    />
  )
}
