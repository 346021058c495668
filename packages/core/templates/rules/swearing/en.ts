export default `
2 girls 1 cup, 2g1c, alabama hot pocket, alaskan pipeline, anilingus, apeshit, arsehole, ass, asshole, assmunch,
auto erotic, autoerotic, babeland, baby batter, baby juice, ball gag, ball gravy, ball kicking, ball licking,
ball sack, ball sucking, bangbros, bangbus, barenaked, bastard, bastardo, bastinado, beaner, beaners,
beastiality, beaver cleaver, beaver lips, bestiality, big breasts, big knockers, big tits, bimbos, bitch,
bitches, black cock, blonde action, blonde on blonde action, blow job, blow your load, blowjob, blue waffle,
blumpkin, bollocks, boner, boob, boobs, booty call, brown showers, brunette action, bukkake, bulldyke, bullet
vibe, bullshit, bung hole, bunghole, buttcheeks, butthole, camslut, camwhore, carpet muncher, carpetmuncher,
chocolate rosebuds, cialis, circlejerk, cleveland steamer, clit, clitoris, clover clamps, clusterfuck, cock,
cocks, coon, coons, coprolagnia, coprophilia, creampie, cum, cumming, cumshot, cumshots, cunnilingus, cunt,
darkie, daterape, dendrophilia, dick, dildo, dingleberries, dingleberry, dirty pillows, dirty sanchez, dog
style, doggie style, doggiestyle, doggy style, doggystyle, dominatrix, donkey punch, double penetration, dp
action, dry hump, dvda, eat my ass, ecchi, ejaculation, erotism, eunuch, fag, faggot, felch, fellatio, feltch,
female squirting, femdom, figging, fingerbang, foot fetish, footjob, frotting, fuck, fuck buttons, fuckin,
fucking, fucktards, fudge packer, fudgepacker, futanari, gang bang, gangbang, gay sex, giant cock, goatcx,
goatse, gokkun, golden shower, goo girl, goodpoop, goregasm, guro, hand job, handjob, hentai, homoerotic,
honkey, hooker, horny, how to murder, huge fat, humping, jack off, jerk off, jigaboo, jiggaboo, jiggerboo, jizz,
kike, kinkster, livesex, male squirting, masturbate, masturbating, masturbation, milf, mong, motherfucker, mound
of venus, mr hands, muff diver, muffdiving, nambla, nawashi, negro, nig nog, nigga, nigger, nimphomania, nutten,
nymphomania, octopussy, one cup two girls, one guy one jar, orgy, paedophile, paki, pedobear, pedophile, phone
sex, piece of shit, pikey, piss pig, pissing, pisspig, pole smoker, poon, poontang, poop chute, poopchute,
porno, pornography, prince albert piercing, pthc, punany, pussy, queef, raghead, reverse cowgirl, rimjob, rosy
palm, rosy palm and her 5 sisters, rusty trombone, santorum, schlong, scissoring, sexcam, sexo, shaved beaver,
shaved pussy, shemale, shibari, shit, shitblimp, shitty, shota, slanteye, slut, smut, sodomize, spastic, spic,
splooge moose, spooge, spread legs, spunk, strappado, style doggy, swinger, tea bagging, thumbzilla, tit, tits,
titties, titty, tongue in a, tosser, towelhead, tranny, tribadism, tub girl, tubgirl, twat, twink, two girls one
cup, upskirt, urethra play, urophilia, venus mound, viagra, violet wand, vorarephilia, voyeurweb, voyuer, wank,
wetback, whore, worldsex, wrinkled starfish, yellow showers, yiffy`
