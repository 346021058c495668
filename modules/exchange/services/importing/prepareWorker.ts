import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'

// A file of its own, as imports run in their order: the reader wants this before it starts.
supplyPromiseFactory()
