import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { BookMeetingButton } from '~/modules/growth/services/booking/BookMeetingButton'
import { useBookingLink } from '~/modules/growth/services/booking/bookingLink'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useUserId } from '~/packages/core/identity/useUserId'
import { FormSection } from '~/shared/ui/FormSection'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'

/** What others book with the person, unless they choose something else. It is changed among the bookings. */
export function BookingType() {
  const { t, i18n } = useTranslation('ui-settings')
  const userId = useUserId()
  const { canEdit } = useCrmRights()
  const { data } = useBookingLink(userId)
  const link = 'font-medium text-primary-text hover:underline'
  if (!data) {
    return (
      data === null &&
      canEdit && (
        <FormSection
          columns={1}
          title={t('profile.booking', 'Meetings with you')}
          text={t('profile.bookingNone', 'People can choose a time at which you are free')}
        >
          <Link to="/customers/bookings?view=types&type=new" className={`${link} justify-self-start text-sm`}>
            {t('profile.bookingBegin', 'Say what they can book')}
          </Link>
        </FormSection>
      )
    )
  }
  const { bookingTypeId, name, durationMinutes: minutes, url } = data
  const length = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute', unitDisplay: 'long' })
  const text = (value: string | null) => value && <bdi>{value}</bdi>
  return (
    <FormSection
      columns={1}
      title={t('profile.booking', 'Meetings with you')}
      text={t('profile.bookingText', 'What people book with you')}
    >
      <PropertyList>
        <Property label={t('profile.bookingName', 'Meeting')} value={name} show={text} />
        <Property
          label={t('profile.bookingLength', 'Length')}
          value={minutes === null ? null : length.format(minutes)}
          show={text}
        />
        <Property label={t('profile.bookingAddress', 'Address')} value={url} show={text} />
      </PropertyList>
      <div className="flex items-center gap-4 text-sm">
        <BookMeetingButton userId={userId} label={t('profile.bookingTimes', 'See free times')} />
        <Link to={`/customers/bookings?view=types&type=${bookingTypeId}`} className={link}>
          {t('profile.bookingChange', 'Change')}
        </Link>
      </div>
    </FormSection>
  )
}
