import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { enrollmentsQuery } from './sequencesData'

/** The latest 500 who are or were in a sequence. */
export const useSequenceEnrollments = (sequenceId: string) => useQuery(enrollmentsQuery(useWorkspaceId(), sequenceId))
