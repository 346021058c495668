-- The channel of a single table. Whoever is signed in may join, and hears of the rows that they may see.
call channel('public:<x>', 'true', 'false');
