import {
  type PendingMeeting,
  useConfirmMeetingAttendance,
} from '~/modules/meetings/services/attendance/useMeetingAttendance'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Moment } from '~/shared/ui/Moment'
import { WorkRow } from './WorkRow'

/** Asks whether a meeting counts as hours, and for whom. */
export function AttendedMeeting({ meeting }: { meeting: PendingMeeting }) {
  const { t, i18n } = useTranslation('essentials')
  const answer = useConfirmMeetingAttendance(t('myWork.attendanceNotSaved', 'Your answer could not be saved'))
  const minutes = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute', unitDisplay: 'short' })
  // The row stays until the list is there without it.
  const isBusy = answer.isPending || answer.isSuccess
  return (
    <WorkRow
      title={meeting.title}
      detail={minutes.format(Math.round(meeting.durationSeconds / 60))}
      end={<Moment value={meeting.startedAt} />}
      actions={
        <span className="flex shrink-0 items-center ps-1">
          <Button size="sm" disabled={isBusy} onClick={() => answer.mutate({ meeting, response: 'confirmed' })}>
            {t('myWork.logHours', 'Log hours')}
          </Button>
          <MoreMenu
            name={meeting.title}
            size="sm"
            entries={[
              {
                label: t('myWork.logBillable', 'Log billable hours'),
                disabled: isBusy,
                onSelect: () => answer.mutate({ meeting, response: 'confirmed', isBillable: true }),
              },
              {
                label: t('myWork.noHours', 'No hours'),
                disabled: isBusy,
                onSelect: () => answer.mutate({ meeting, response: 'declined' }),
              },
            ]}
          />
        </span>
      }
    />
  )
}
