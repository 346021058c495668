export default `
baiser, bigornette, bite, bitte, bloblos, bordel, brackmard, branlage, branler, branlette, branleur, branleuse,
brouter le cresson, caca, chatte, chiasse, chier, chiottes, clito, clitoris, con, connard, connasse, conne,
couilles, cramouille, cul, déconne, déconner, emmerdant, emmerder, emmerdeur, emmerdeuse, enculeur, enculeurs,
enculé, enculée, enfoiré, enfoirée, fille de pute, fils de pute, foutre, gerber, gouine, grande folle,
grogniasse, gueule, la putain de ta mère, malpt, merde, merdeuse, merdeux, meuf, ménage à trois, negro, nique ta
mère, nique ta race, nègre, palucher, pipi, pisser, pouffiasse, pousse-crotte, putain, pute, pédé, péter, sac à
foutre, sac à merde, salaud, salope, suce, tapette, teuch, tringler, trique, troncher, trou du cul, turlute,
zigounette, zizi, étron`
