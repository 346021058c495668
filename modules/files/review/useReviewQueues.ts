import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lifecycleReviewQuery, missingMetadataQuery } from './reviewQueues'

export const useMissingMetadataAssets = (limit = 50) => useQuery(missingMetadataQuery(useWorkspaceId(), limit))
export const useLifecycleReviewItems = () => useQuery(lifecycleReviewQuery(useWorkspaceId()))
