import { Navigate } from 'react-router'
import { notesAddress } from '~/modules/meetings/notes/recordingAddress'

/** Leads to the recordings. */
export const NotesOverview = () => <Navigate to={notesAddress} replace />
