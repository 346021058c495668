import { lazyPart } from '~/packages/core/boot/lazyPart'

export const ChannelSelect = lazyPart(() =>
  import('~/modules/chat/channels/ChannelSelect').then((file) => file.ChannelSelect),
)
