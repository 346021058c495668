import cluster from 'node:cluster'

/** Loaded before a program whose starter may be ended by force: the program then ends, too, and keeps no core busy. */
process.once('disconnect', () => process.kill(process.pid))
// Nor does waiting for that keep it alive. One of several processes gets its port that way.
if (cluster.isPrimary) process.channel?.unref()
