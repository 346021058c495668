import { Navigate } from 'react-router'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'

/** Leads to the recordings. */
export const NotesOverview = () => <Navigate to={notesAddress} replace />
