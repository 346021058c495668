import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** Name, address, company, job and group. Who is only an address gets a name from their next mail. */
const people = `
Ingrid Solberg|ingrid@nordhem.example|Nordhem Living|Head of purchasing|
Henrik Dahl|henrik@nordhem.example|Nordhem Living|Shop design|
|hei@linnea.example|||
Hotel Marés|purchasing@mares.example|Hotel Marés|Purchasing|
Restaurant Havn|kitchen@havn.example|Restaurant Havn|Kitchen|
Museum Nordhavn|shop@nordhavn.example|Museum Nordhavn|Museum shop|Spring fair
Brevik Shipping|accounts@brevik.example|Brevik Shipping|Accounts|
Tuva Aasen|tuva@springfair.example|Spring Fair Oslo|Stands|Spring fair
Emil Strand|emil@springfair.example|Spring Fair Oslo|Electricity and water|Spring fair
Noor Rahimi|noor@fjordpress.example|Fjord Press|Editor|Spring fair
Signe Holt|signe@tablehome.example|Table & Home|Journalist|Spring fair
Lars Wiken|lars@stavecrafts.example|Stave Crafts|Joiner|Spring fair
Amara Diallo|amara@lindenhouse.example|Linden House|Buyer|Spring fair
Pelle Åkerman|pelle@norrgods.example|Norrgods|Buyer|Spring fair
Greta Lund|greta@bjorkan.example|Björkan|Owner|
Matteo Riva|matteo@rivakilns.example|Riva Kilns|Technician|
Hanne Moen|hanne@claydepot.example|Clay Depot|Orders|
Jakub Wrona|jakub@claydepot.example|Clay Depot|Drivers|
Sofie Berntsen|sofie@berntsen.example|Berntsen Photo|Photographer|
Tarik Aydin|tarik@aydinprint.example|Aydin Print|Prepress|
Olivia Reed|olivia@reedhotels.example|Reed Hotels|Interiors|
Daniel Fossum|daniel@fossumlaw.example|Fossum Law|Lawyer|
Ragnhild Eide|ragnhild@eidebank.example|Eide Bank|Adviser|
Yusuf Karim|yusuf@kargods.example|Kargods|Freight|
Clara Nyberg|clara@nybergform.example|Nyberg Form|Designer|
Anders Holm|anders@holmboxes.example|Holm Boxes|Packaging|
Mei Tanaka|mei@moriglaze.example|Mori Glaze|Chemist|
Pablo Serrano|pablo@serranotiles.example|Serrano Tiles|Export|
Eva Lindqvist|eva@kakelhus.example|Kakelhus|Buyer|
Niels Kragh|niels@kraghkok.example|Kragh Køk|Chef|
Astrid Vik|astrid@vikinterior.example|Vik Interior|Owner|
Ben Osei|ben@oseicoffee.example|Osei Coffee|Roaster|
Liv Haugen|liv@haugentea.example|Haugen Tea|Owner|
Rosa Amaral|rosa@casamaral.example|Casa Amaral|Buyer|
Jens Thorsen|jens@thorsenbygg.example|Thorsen Bygg|Builder|
Kaja Solum|kaja@solumblomster.example|Solum Blomster|Florist|
Viktor Hansson|viktor@hanssonglas.example|Hansson Glas|Glassblower|
Marit Engen|marit@engengard.example|Engen Gård|Farm shop|
Leo Fischer|leo@fischerhaus.example|Fischer Haus|Buyer|
Ines Duarte|ines@duartecork.example|Duarte Cork|Sales|
Petter Aune|petter@aunetre.example|Aune Tre|Carpenter|
Sara Nilsen|sara@kokkekollektivet.example|Kokkekollektivet|Chef|
Hugo Martin|hugo@atelierhugo.example|Atelier Hugo|Ceramist|
Aila Niemi|aila@niemidesign.example|Niemi Design|Designer|
Oscar Falk|oscar@falkvin.example|Falk Vin|Wine bar|
Thea Bakke|thea@bakkebakeri.example|Bakke Bakeri|Baker|
Mikkel Juhl|mikkel@juhlhotel.example|Hotel Juhl|Restaurant|
Zofia Nowak|zofia@nowakstudio.example|Nowak Studio|Photographer|
Erlend Myhre|erlend@myhreregnskap.example|Myhre Regnskap|Auditor|
Johanna Berg|johanna@bergskole.example|Berg Skole|Teacher|
Samuel Otieno|samuel@otienoart.example|Otieno Art|Gallery|
Frida Sand|frida@sandbad.example|Sand Bad|Spa|
Tor Kristian Lie|tor@lietransport.example|Lie Transport|Driver|
Elisa Conti|elisa@contitavola.example|Conti Tavola|Buyer|
Magnus Rød|magnus@rodel.example|Rød Elektro|Electrician|
Nina Paulsen|nina@paulsenlys.example|Paulsen Lys|Lamps|
Adam Weiss|adam@weisskeramik.example|Weiss Keramik|Ceramist|
Selma Iversen|selma@iversenhage.example|Iversen Hage|Garden shop|
Kofi Mensah|kofi@mensahmarket.example|Mensah Market|Owner|
Birgit Krogh|birgit@kroghpapir.example|Krogh Papir|Paper|
`
const favourites = ['Ingrid Solberg', 'Henrik Dahl', 'Matteo Riva', 'Tuva Aasen']
/** Jonas has shared these with everybody. */
const shared = ['Amara Diallo', 'Pelle Åkerman', 'Leo Fischer']

/** Maya's address book, and how she writes. */
export default sample({
  rows: (start) => ({
    mail_contacts: people
      .trim()
      .split('\n')
      .map((line, index) => {
        const [name = '', email = '', company, job, group] = line.split('|')
        return {
          id: sampleId(`Mail contact ${email}`),
          workspace_id: halden,
          created_by: sampleId(shared.includes(name) ? 'Jonas Lind' : 'Maya Okafor'),
          created_at: start.at(-200 + index, '09:00'),
          name,
          email,
          company: company || null,
          job_title: job || null,
          groups: group ? [group] : [],
          favorite: favourites.includes(name),
          is_private: !shared.includes(name),
        }
      }),
    mail_user_prefs: [
      {
        id: sampleId('Mail preferences of Maya'),
        workspace_id: halden,
        user_id: sampleId('Maya Okafor'),
        quick_steps: [
          {
            id: 'thank',
            name: 'Archive and thank',
            moveTo: 'archive',
            reply: 'Hi {{name}},\n\nThank you, that helps.',
          },
        ],
        voice_profile: {
          tone: 'friendly',
          name: 'Maya',
          customPhrases: ['Come by the studio whenever you are in Oslo.'],
          knowledgeBaseEnabled: true,
          knowledgeBase: [
            { category: 'hours', content: 'The studio is open from Tuesday to Saturday, 10 to 17.' },
            { category: 'prices', content: 'Plates of 27 cm cost 28 euros, bowls 19 and cups 16, without tax.' },
          ],
        },
      },
    ],
  }),
})
