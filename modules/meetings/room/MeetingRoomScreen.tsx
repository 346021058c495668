import { useNavigate, useParams } from 'react-router'
import { MeetingPlace } from './MeetingPlace'

/** The room over the whole window. The call goes on when somebody leaves this page for another. */
export function MeetingRoomScreen() {
  const { code = '' } = useParams()
  const navigate = useNavigate()
  // Whoever opened the link itself has no page to go back to.
  const goBack = () => void (history.state?.idx > 0 ? navigate(-1) : navigate('/home'))
  return <MeetingPlace key={code} code={code} onMinimise={goBack} />
}
