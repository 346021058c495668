/** Loaded before a program whose starter may be ended by force: the program then ends, too, and keeps no core busy. */
process.once('disconnect', () => process.kill(process.pid))
// Nor does waiting for that keep it alive.
process.channel?.unref()
