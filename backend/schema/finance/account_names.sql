/* The names of the accounts with which books begin, for owners who read none of the languages of `regional_chart`. Those of costs of sales
   have words in them by which statements find them, see `isCostOfSales`. The last three stand in Norwegian books alone. */
create or replace function internal.accounts_in(locale text) returns table (code text, name text) language sql immutable as $$
  select split_part(entry, ' ', 1), substr(entry, strpos(entry, ' ') + 1)
  from (values
('ar', '1000 الحساب المصرفي للشركة|1050 النقد|1060 أموال البطاقات والصندوق في الطريق|1100 الذمم المدينة|1150 مستحقات على شركاتنا|1170 قروض للموظفين
1200 المخزون|1300 مصروفات مدفوعة مقدمًا|1500 المعدات|1510 مجمع الاستهلاك|2000 الذمم الدائنة|2100 ضريبة محصلة|2110 ضريبة مدفوعة
2200 أجور مستحقة|2210 ضريبة الرواتب|2220 معاشات مستحقة|2300 ضريبة دخل مستحقة|2400 إيرادات مؤجلة|2500 القروض|3000 رأس المال
3200 الأرباح المحتجزة|4000 المبيعات|4500 إيرادات أخرى|4600 فوائد مكتسبة|5000 تكلفة البضاعة المباعة|5100 تكلفة الشحن|6000 الأجور والرواتب
6010 المعاشات|6100 الإيجار|6110 الكهرباء والمياه|6200 مصروفات المكتب|6210 البرمجيات|6220 الهاتف والإنترنت|6300 التسويق|6400 السفر
6500 التأمين|6600 أتعاب المحاسبة والمحاماة|6700 رسوم البنك|6710 فوائد مدفوعة|6720 فروق العملة|6800 الاستهلاك|6900 ضريبة الدخل
6980 فروق الصندوق|6990 التقريب
2770 ضريبة صاحب العمل المستحقة|5400 ضريبة صاحب العمل|6540 أدوات ومعدات صغيرة'),
('ca', '1000 Compte bancari de l’empresa|1050 Efectiu|1060 Diners de targeta i caixa en camí|1100 Clients|1150 Deutes d’empreses pròpies
1170 Préstecs al personal|1200 Existències|1300 Despeses anticipades|1500 Equipament|1510 Amortització acumulada|2000 Proveïdors
2100 Impost repercutit|2110 Impost suportat|2200 Salaris pendents de pagament|2210 Impostos sobre nòmines|2220 Pensions pendents de pagament
2300 Impost de societats pendent|2400 Ingressos anticipats|2500 Préstecs|3000 Capital social|3200 Beneficis retinguts|4000 Vendes
4500 Altres ingressos|4600 Interessos cobrats|5000 Cost de les vendes|5100 Cost del transport|6000 Sous i salaris|6010 Pensions|6100 Lloguer
6110 Llum i aigua|6200 Despeses d’oficina|6210 Programari|6220 Telèfon i internet|6300 Màrqueting|6400 Viatges|6500 Assegurances
6600 Honoraris comptables i legals|6700 Comissions bancàries|6710 Interessos pagats|6720 Diferències de canvi|6800 Amortització
6900 Impost de societats|6980 Diferències de caixa|6990 Arrodoniment
2770 Cotitzacions empresarials pendents|5400 Cotitzacions empresarials|6540 Eines i equipament petit'),
('da', '1000 Erhvervskonto|1050 Kontanter|1060 Kort- og kassepenge på vej|1100 Tilgodehavender fra salg|1150 Tilgodehavender hos egne selskaber
1170 Lån til medarbejdere|1200 Varelager|1300 Forudbetalte omkostninger|1500 Udstyr|1510 Akkumulerede afskrivninger|2000 Leverandørgæld
2100 Salgsmoms|2110 Købsmoms|2200 Skyldig løn|2210 Skyldig A-skat|2220 Skyldig pension|2300 Skyldig selskabsskat
2400 Forudbetalinger fra kunder|2500 Lån|3000 Selskabskapital|3200 Overført resultat|4000 Salg|4500 Andre indtægter|4600 Renteindtægter
5000 Vareforbrug|5100 Vareforbrug, fragt|6000 Lønninger|6010 Pension|6100 Husleje|6110 El og vand|6200 Kontorudgifter|6210 Software
6220 Telefon og internet|6300 Markedsføring|6400 Rejser|6500 Forsikring|6600 Revisor og advokat|6700 Bankgebyrer|6710 Renteudgifter
6720 Valutakursdifferencer|6800 Afskrivninger|6900 Selskabsskat|6980 Kassedifferencer|6990 Afrunding
2770 Skyldig arbejdsgiverafgift|5400 Arbejdsgiverafgift|6540 Værktøj og småanskaffelser'),
('de', '1000 Geschäftskonto|1050 Kasse|1060 Karten- und Kassengeld unterwegs|1100 Forderungen aus Lieferungen und Leistungen
1150 Forderungen gegen eigene Unternehmen|1170 Darlehen an Mitarbeiter|1200 Warenbestand|1300 Aktive Rechnungsabgrenzung|1500 Ausstattung
1510 Kumulierte Abschreibungen|2000 Verbindlichkeiten aus Lieferungen und Leistungen|2100 Umsatzsteuer|2110 Vorsteuer
2200 Verbindlichkeiten aus Löhnen|2210 Lohnsteuer|2220 Verbindlichkeiten aus Altersvorsorge|2300 Ertragsteuerschuld
2400 Erhaltene Anzahlungen|2500 Darlehen|3000 Gezeichnetes Kapital|3200 Gewinnvortrag|4000 Umsatzerlöse|4500 Sonstige Erträge
4600 Zinserträge|5000 Wareneinsatz|5100 Wareneinsatz, Fracht|6000 Löhne und Gehälter|6010 Altersvorsorge|6100 Miete|6110 Strom und Wasser
6200 Bürobedarf|6210 Software|6220 Telefon und Internet|6300 Marketing|6400 Reisekosten|6500 Versicherungen
6600 Buchhaltung und Rechtsberatung|6700 Bankgebühren|6710 Zinsaufwand|6720 Kursdifferenzen|6800 Abschreibungen|6900 Ertragsteuern
6980 Kassendifferenzen|6990 Rundung
2770 Verbindlichkeiten aus Arbeitgeberabgaben|5400 Arbeitgeberabgaben|6540 Werkzeuge und Kleingeräte'),
('el', '1000 Εταιρικός τραπεζικός λογαριασμός|1050 Μετρητά|1060 Χρήματα καρτών και ταμείου καθ’ οδόν|1100 Πελάτες
1150 Απαιτήσεις από δικές μας εταιρείες|1170 Δάνεια σε προσωπικό|1200 Αποθέματα|1300 Προπληρωμένα έξοδα|1500 Εξοπλισμός
1510 Συσσωρευμένες αποσβέσεις|2000 Προμηθευτές|2100 Φόρος πωλήσεων|2110 Φόρος αγορών|2200 Οφειλόμενοι μισθοί|2210 Φόρος μισθοδοσίας
2220 Οφειλόμενες συντάξεις|2300 Οφειλόμενος φόρος εισοδήματος|2400 Έσοδα επόμενων χρήσεων|2500 Δάνεια|3000 Μετοχικό κεφάλαιο
3200 Κέρδη εις νέον|4000 Πωλήσεις|4500 Λοιπά έσοδα|4600 Πιστωτικοί τόκοι|5000 Κόστος πωληθέντων|5100 Κόστος μεταφορικών|6000 Μισθοί
6010 Συντάξεις|6100 Ενοίκιο|6110 Ρεύμα και νερό|6200 Έξοδα γραφείου|6210 Λογισμικό|6220 Τηλέφωνο και διαδίκτυο|6300 Μάρκετινγκ|6400 Ταξίδια
6500 Ασφάλειες|6600 Λογιστικά και νομικά έξοδα|6700 Τραπεζικά έξοδα|6710 Χρεωστικοί τόκοι|6720 Συναλλαγματικές διαφορές|6800 Αποσβέσεις
6900 Φόρος εισοδήματος|6980 Διαφορές ταμείου|6990 Στρογγυλοποίηση
2770 Οφειλόμενες εργοδοτικές εισφορές|5400 Εργοδοτικές εισφορές|6540 Εργαλεία και μικρός εξοπλισμός'),
('es', '1000 Cuenta bancaria de la empresa|1050 Efectivo|1060 Dinero de tarjeta y caja en camino|1100 Clientes|1150 Deudas de empresas propias
1170 Préstamos al personal|1200 Existencias|1300 Gastos anticipados|1500 Equipamiento|1510 Amortización acumulada|2000 Proveedores
2100 Impuesto repercutido|2110 Impuesto soportado|2200 Salarios por pagar|2210 Impuestos sobre nóminas|2220 Pensiones por pagar
2300 Impuesto sobre beneficios por pagar|2400 Ingresos anticipados|2500 Préstamos|3000 Capital social|3200 Beneficios retenidos|4000 Ventas
4500 Otros ingresos|4600 Intereses cobrados|5000 Costo de ventas|5100 Costo de transporte|6000 Sueldos y salarios|6010 Pensiones
6100 Alquiler|6110 Luz y agua|6200 Gastos de oficina|6210 Software|6220 Teléfono e internet|6300 Marketing|6400 Viajes|6500 Seguros
6600 Honorarios contables y legales|6700 Comisiones bancarias|6710 Intereses pagados|6720 Diferencias de cambio|6800 Amortización
6900 Impuesto sobre beneficios|6980 Diferencias de caja|6990 Redondeo
2770 Aportaciones patronales por pagar|5400 Aportaciones patronales|6540 Herramientas y equipo pequeño'),
('es-MX', '1000 Cuenta bancaria de la empresa|1050 Efectivo|1060 Dinero de tarjeta y caja en camino|1100 Clientes|1150 Deudas de empresas propias
1170 Préstamos al personal|1200 Inventario|1300 Gastos anticipados|1500 Equipo|1510 Depreciación acumulada|2000 Proveedores
2100 IVA trasladado|2110 IVA acreditable|2200 Sueldos por pagar|2210 Impuestos sobre nóminas|2220 Pensiones por pagar
2300 ISR por pagar|2400 Ingresos anticipados|2500 Préstamos|3000 Capital social|3200 Utilidades retenidas|4000 Ventas
4500 Otros ingresos|4600 Intereses cobrados|5000 Costo de ventas|5100 Costo de transporte|6000 Sueldos y salarios|6010 Pensiones
6100 Renta|6110 Luz y agua|6200 Gastos de oficina|6210 Software|6220 Teléfono e internet|6300 Marketing|6400 Viajes|6500 Seguros
6600 Honorarios contables y legales|6700 Comisiones bancarias|6710 Intereses pagados|6720 Diferencias de cambio|6800 Depreciación
6900 ISR|6980 Diferencias de caja|6990 Redondeo
2770 Cuotas patronales por pagar|5400 Cuotas patronales|6540 Herramientas y equipo pequeño'),
('fi', '1000 Yrityksen pankkitili|1050 Käteinen|1060 Matkalla olevat kortti- ja kassarahat|1100 Myyntisaamiset|1150 Saamiset omilta yhtiöiltä
1170 Lainat henkilöstölle|1200 Varasto|1300 Ennakkomaksut|1500 Kalusto|1510 Kertyneet poistot|2000 Ostovelat|2100 Myynnin vero
2110 Ostojen vero|2200 Palkkavelat|2210 Ennakonpidätysvelka|2220 Eläkevelat|2300 Tuloverovelka|2400 Saadut ennakot|2500 Lainat
3000 Osakepääoma|3200 Edellisten tilikausien voitto|4000 Myynti|4500 Muut tuotot|4600 Korkotuotot|5000 Myytyjen tavaroiden kulut
5100 Myytyjen tavaroiden rahti|6000 Palkat|6010 Eläkkeet|6100 Vuokra|6110 Sähkö ja vesi|6200 Toimistokulut|6210 Ohjelmistot
6220 Puhelin ja internet|6300 Markkinointi|6400 Matkat|6500 Vakuutukset|6600 Kirjanpito ja lakipalvelut|6700 Pankkikulut|6710 Korkokulut
6720 Kurssierot|6800 Poistot|6900 Tulovero|6980 Kassaerot|6990 Pyöristys
2770 Työnantajamaksuvelka|5400 Työnantajamaksut|6540 Työkalut ja pienhankinnat'),
('fr', '1000 Compte bancaire professionnel|1050 Caisse|1060 Paiements par carte et caisse en cours|1100 Clients|1150 Créances sur nos sociétés
1170 Prêts au personnel|1200 Stock|1300 Charges constatées d’avance|1500 Matériel|1510 Amortissements cumulés|2000 Fournisseurs
2100 Taxe collectée|2110 Taxe déductible|2200 Salaires à payer|2210 Charges sur salaires à payer|2220 Retraites à payer
2300 Impôt sur les bénéfices à payer|2400 Produits constatés d’avance|2500 Emprunts|3000 Capital social|3200 Report à nouveau|4000 Ventes
4500 Autres produits|4600 Intérêts perçus|5000 Coût des marchandises vendues|5100 Coût du transport|6000 Salaires|6010 Retraites|6100 Loyer
6110 Électricité et eau|6200 Frais de bureau|6210 Logiciels|6220 Téléphone et internet|6300 Marketing|6400 Déplacements|6500 Assurances
6600 Honoraires comptables et juridiques|6700 Frais bancaires|6710 Intérêts payés|6720 Différences de change|6800 Amortissements
6900 Impôt sur les bénéfices|6980 Écarts de caisse|6990 Arrondis
2770 Charges patronales à payer|5400 Charges patronales|6540 Outillage et petit équipement'),
('he', '1000 חשבון בנק עסקי|1050 מזומן|1060 כספי כרטיסים וקופה בדרך|1100 לקוחות|1150 חובות של חברות שלנו|1170 הלוואות לעובדים|1200 מלאי
1300 הוצאות מראש|1500 ציוד|1510 פחת נצבר|2000 ספקים|2100 מס עסקאות|2110 מס תשומות|2200 שכר לתשלום|2210 מס שכר|2220 פנסיה לתשלום
2300 מס הכנסה לתשלום|2400 הכנסות מראש|2500 הלוואות|3000 הון מניות|3200 עודפים|4000 מכירות|4500 הכנסות אחרות|4600 הכנסות ריבית|5000 עלות המכר
5100 עלות הובלה|6000 שכר עבודה|6010 פנסיה|6100 שכר דירה|6110 חשמל ומים|6200 הוצאות משרד|6210 תוכנה|6220 טלפון ואינטרנט|6300 שיווק
6400 נסיעות|6500 ביטוח|6600 הנהלת חשבונות וייעוץ משפטי|6700 עמלות בנק|6710 הוצאות ריבית|6720 הפרשי שער|6800 פחת|6900 מס הכנסה
6980 הפרשי קופה|6990 עיגול
2770 מס מעסיקים לתשלום|5400 מס מעסיקים|6540 כלים וציוד קטן'),
('hi', '1000 कारोबार का बैंक खाता|1050 नकद|1060 रास्ते में कार्ड और गल्ले का पैसा|1100 ग्राहकों से प्राप्य|1150 अपनी कंपनियों से प्राप्य
1170 कर्मचारियों को ऋण|1200 स्टॉक|1300 पूर्वदत्त व्यय|1500 उपकरण|1510 संचित मूल्यह्रास|2000 आपूर्तिकर्ताओं को देय|2100 वसूला गया कर
2110 चुकाया गया कर|2200 देय वेतन|2210 वेतन कर|2220 देय पेंशन|2300 देय आयकर|2400 अग्रिम आय|2500 ऋण|3000 शेयर पूंजी|3200 संचित लाभ|4000 बिक्री
4500 अन्य आय|4600 प्राप्त ब्याज|5000 बिके माल की लागत|5100 ढुलाई की लागत|6000 वेतन और मज़दूरी|6010 पेंशन|6100 किराया|6110 बिजली और पानी
6200 कार्यालय व्यय|6210 सॉफ़्टवेयर|6220 फ़ोन और इंटरनेट|6300 मार्केटिंग|6400 यात्रा|6500 बीमा|6600 लेखा और कानूनी शुल्क|6700 बैंक शुल्क
6710 चुकाया गया ब्याज|6720 विनिमय अंतर|6800 मूल्यह्रास|6900 आयकर|6980 नकद अंतर|6990 पूर्णांकन
2770 देय नियोक्ता कर|5400 नियोक्ता कर|6540 औज़ार और छोटे उपकरण'),
('id', '1000 Rekening bank usaha|1050 Kas|1060 Uang kartu dan kasir dalam perjalanan|1100 Piutang usaha|1150 Piutang dari perusahaan sendiri
1170 Pinjaman karyawan|1200 Persediaan|1300 Biaya dibayar di muka|1500 Peralatan|1510 Akumulasi penyusutan|2000 Utang usaha
2100 Pajak keluaran|2110 Pajak masukan|2200 Utang gaji|2210 Utang pajak gaji|2220 Utang pensiun|2300 Utang pajak penghasilan
2400 Pendapatan diterima di muka|2500 Pinjaman|3000 Modal saham|3200 Laba ditahan|4000 Penjualan|4500 Pendapatan lain|4600 Pendapatan bunga
5000 Harga pokok penjualan|5100 Harga pokok, ongkos kirim|6000 Gaji dan upah|6010 Pensiun|6100 Sewa|6110 Listrik dan air|6200 Biaya kantor
6210 Perangkat lunak|6220 Telepon dan internet|6300 Pemasaran|6400 Perjalanan|6500 Asuransi|6600 Jasa akuntansi dan hukum|6700 Biaya bank
6710 Beban bunga|6720 Selisih kurs|6800 Penyusutan|6900 Pajak penghasilan|6980 Selisih kas|6990 Pembulatan
2770 Utang iuran pemberi kerja|5400 Iuran pemberi kerja|6540 Perkakas dan peralatan kecil'),
('it', '1000 Conto bancario aziendale|1050 Cassa|1060 Incassi di carte e cassa in arrivo|1100 Crediti verso clienti
1150 Crediti verso società proprie|1170 Prestiti al personale|1200 Magazzino|1300 Risconti attivi|1500 Attrezzature|1510 Fondo ammortamento
2000 Debiti verso fornitori|2100 Imposta sulle vendite|2110 Imposta sugli acquisti|2200 Stipendi da pagare|2210 Ritenute sugli stipendi
2220 Pensioni da pagare|2300 Imposte sul reddito da pagare|2400 Risconti passivi|2500 Finanziamenti|3000 Capitale sociale
3200 Utili portati a nuovo|4000 Vendite|4500 Altri ricavi|4600 Interessi attivi|5000 Costo del venduto|5100 Costo del trasporto
6000 Salari e stipendi|6010 Pensioni|6100 Affitto|6110 Luce e acqua|6200 Spese d’ufficio|6210 Software|6220 Telefono e internet
6300 Marketing|6400 Viaggi|6500 Assicurazioni|6600 Spese contabili e legali|6700 Commissioni bancarie|6710 Interessi passivi
6720 Differenze di cambio|6800 Ammortamenti|6900 Imposte sul reddito|6980 Differenze di cassa|6990 Arrotondamenti
2770 Debiti per contributi del datore di lavoro|5400 Contributi del datore di lavoro|6540 Utensili e piccole attrezzature'),
('ja', '1000 普通預金|1050 現金|1060 カード・レジ入金待ち|1100 売掛金|1150 関係会社貸付金|1170 従業員貸付金|1200 商品|1300 前払費用|1500 工具器具備品|1510 減価償却累計額|2000 買掛金|2100 仮受消費税
2110 仮払消費税|2200 未払給与|2210 預り金（源泉所得税）|2220 未払年金|2300 未払法人税等|2400 前受金|2500 借入金|3000 資本金|3200 繰越利益剰余金|4000 売上高|4500 雑収入|4600 受取利息|5000 売上原価
5100 売上原価（運賃）|6000 給料手当|6010 年金費用|6100 地代家賃|6110 水道光熱費|6200 事務用品費|6210 ソフトウェア費|6220 通信費|6300 広告宣伝費|6400 旅費交通費|6500 保険料|6600 支払報酬|6700 支払手数料
6710 支払利息|6720 為替差損益|6800 減価償却費|6900 法人税等|6980 現金過不足|6990 端数調整
2770 未払法定福利費|5400 法定福利費|6540 工具・消耗備品費'),
('ko', '1000 사업용 은행 계좌|1050 현금|1060 입금 예정 카드·계산대 대금|1100 매출채권|1150 자사 미수금|1170 직원 대여금|1200 재고자산|1300 선급비용|1500 비품|1510 감가상각누계액|2000 매입채무|2100 매출 부가세
2110 매입 부가세|2200 미지급 급여|2210 급여 원천세|2220 미지급 연금|2300 미지급 법인세|2400 선수금|2500 차입금|3000 자본금|3200 이익잉여금|4000 매출|4500 기타 수익|4600 이자수익|5000 매출원가
5100 매출원가(운임)|6000 급여|6010 연금|6100 임차료|6110 전기·수도료|6200 사무비|6210 소프트웨어|6220 통신비|6300 마케팅비|6400 출장비|6500 보험료|6600 회계·법률 수수료|6700 은행 수수료
6710 이자비용|6720 외환차손익|6800 감가상각비|6900 법인세|6980 현금 과부족|6990 반올림 차이
2770 사업주 부담금 미지급금|5400 사업주 부담금|6540 공구 및 소모성 비품'),
('nl', '1000 Zakelijke bankrekening|1050 Kas|1060 Kaart- en kasgeld onderweg|1100 Debiteuren|1150 Vorderingen op eigen bedrijven
1170 Leningen aan personeel|1200 Voorraad|1300 Vooruitbetaalde kosten|1500 Inventaris|1510 Cumulatieve afschrijvingen|2000 Crediteuren
2100 Af te dragen btw|2110 Te vorderen btw|2200 Te betalen lonen|2210 Loonheffing|2220 Te betalen pensioen|2300 Te betalen winstbelasting
2400 Vooruitontvangen omzet|2500 Leningen|3000 Aandelenkapitaal|3200 Ingehouden winst|4000 Omzet|4500 Overige opbrengsten|4600 Rentebaten
5000 Kostprijs van de omzet|5100 Kostprijs, vracht|6000 Lonen en salarissen|6010 Pensioen|6100 Huur|6110 Stroom en water|6200 Kantoorkosten
6210 Software|6220 Telefoon en internet|6300 Marketing|6400 Reiskosten|6500 Verzekeringen|6600 Boekhouding en juridisch advies
6700 Bankkosten|6710 Rentelasten|6720 Koersverschillen|6800 Afschrijvingen|6900 Winstbelasting|6980 Kasverschillen|6990 Afronding
2770 Te betalen werkgeverslasten|5400 Werkgeverslasten|6540 Gereedschap en klein materieel'),
('pl', '1000 Firmowy rachunek bankowy|1050 Gotówka|1060 Środki z kart i kasy w drodze|1100 Należności od klientów|1150 Należności od własnych spółek
1170 Pożyczki dla pracowników|1200 Zapasy|1300 Rozliczenia międzyokresowe kosztów|1500 Wyposażenie|1510 Umorzenie środków trwałych
2000 Zobowiązania wobec dostawców|2100 Podatek należny|2110 Podatek naliczony|2200 Wynagrodzenia do wypłaty|2210 Podatek od wynagrodzeń
2220 Składki emerytalne do zapłaty|2300 Podatek dochodowy do zapłaty|2400 Przychody przyszłych okresów|2500 Kredyty i pożyczki
3000 Kapitał zakładowy|3200 Zyski zatrzymane|4000 Sprzedaż|4500 Pozostałe przychody|4600 Odsetki otrzymane|5000 Koszt własny sprzedaży
5100 Koszt własny, transport|6000 Wynagrodzenia|6010 Emerytury|6100 Czynsz|6110 Prąd i woda|6200 Wydatki biurowe|6210 Oprogramowanie
6220 Telefon i internet|6300 Marketing|6400 Podróże|6500 Ubezpieczenia|6600 Księgowość i obsługa prawna|6700 Opłaty bankowe
6710 Odsetki zapłacone|6720 Różnice kursowe|6800 Amortyzacja|6900 Podatek dochodowy|6980 Różnice kasowe|6990 Zaokrąglenia
2770 Zobowiązania z tytułu składek pracodawcy|5400 Składki pracodawcy|6540 Narzędzia i drobny sprzęt'),
('pt', '1000 Conta bancária da empresa|1050 Dinheiro em caixa|1060 Dinheiro de cartões e caixa a caminho|1100 Clientes
1150 Dívidas de empresas próprias|1170 Empréstimos ao pessoal|1200 Inventário|1300 Gastos diferidos|1500 Equipamento
1510 Depreciações acumuladas|2000 Fornecedores|2100 Imposto liquidado|2110 Imposto dedutível|2200 Salários a pagar
2210 Impostos sobre salários|2220 Pensões a pagar|2300 Imposto sobre o rendimento a pagar|2400 Rendimentos diferidos|2500 Empréstimos
3000 Capital social|3200 Resultados transitados|4000 Vendas|4500 Outros rendimentos|4600 Juros recebidos|5000 Custo das mercadorias vendidas
5100 Custo do transporte|6000 Salários|6010 Pensões|6100 Renda|6110 Eletricidade e água|6200 Despesas de escritório|6210 Software
6220 Telefone e internet|6300 Marketing|6400 Viagens|6500 Seguros|6600 Contabilidade e serviços jurídicos|6700 Comissões bancárias
6710 Juros pagos|6720 Diferenças de câmbio|6800 Depreciações|6900 Imposto sobre o rendimento|6980 Diferenças de caixa|6990 Arredondamentos
2770 Encargos patronais a pagar|5400 Encargos patronais|6540 Ferramentas e utensílios'),
('pt-BR', '1000 Conta bancária da empresa|1050 Dinheiro em caixa|1060 Dinheiro de cartões e caixa a caminho|1100 Contas a receber
1150 Valores a receber de empresas próprias|1170 Empréstimos a funcionários|1200 Estoque|1300 Despesas antecipadas|1500 Equipamentos
1510 Depreciação acumulada|2000 Contas a pagar|2100 Imposto sobre vendas|2110 Imposto a recuperar|2200 Salários a pagar
2210 Impostos sobre a folha|2220 Previdência a pagar|2300 Imposto de renda a pagar|2400 Receitas antecipadas|2500 Empréstimos
3000 Capital social|3200 Lucros acumulados|4000 Vendas|4500 Outras receitas|4600 Juros recebidos|5000 Custo das mercadorias vendidas
5100 Custo do frete|6000 Salários|6010 Previdência|6100 Aluguel|6110 Luz e água|6200 Despesas de escritório|6210 Software
6220 Telefone e internet|6300 Marketing|6400 Viagens|6500 Seguros|6600 Contabilidade e serviços jurídicos|6700 Tarifas bancárias
6710 Juros pagos|6720 Variação cambial|6800 Depreciação|6900 Imposto de renda|6980 Diferenças de caixa|6990 Arredondamento
2770 Encargos patronais a pagar|5400 Encargos patronais|6540 Ferramentas e pequenos equipamentos'),
('ru', '1000 Расчётный счёт|1050 Касса|1060 Деньги с карт и из кассы в пути|1100 Расчёты с покупателями|1150 Долги собственных компаний
1170 Займы сотрудникам|1200 Товары на складе|1300 Расходы будущих периодов|1500 Оборудование|1510 Накопленная амортизация
2000 Расчёты с поставщиками|2100 Налог с продаж|2110 Налог с покупок|2200 Задолженность по зарплате|2210 Налоги с зарплаты
2220 Задолженность по пенсиям|2300 Налог на прибыль к уплате|2400 Доходы будущих периодов|2500 Кредиты и займы|3000 Уставный капитал
3200 Нераспределённая прибыль|4000 Продажи|4500 Прочие доходы|4600 Проценты полученные|5000 Себестоимость продаж|5100 Себестоимость доставки
6000 Заработная плата|6010 Пенсионные взносы|6100 Аренда|6110 Электричество и вода|6200 Офисные расходы|6210 Программы
6220 Телефон и интернет|6300 Маркетинг|6400 Поездки|6500 Страхование|6600 Бухгалтерские и юридические услуги|6700 Банковские комиссии
6710 Проценты уплаченные|6720 Курсовые разницы|6800 Амортизация|6900 Налог на прибыль|6980 Расхождения в кассе|6990 Округление
2770 Задолженность по взносам работодателя|5400 Взносы работодателя|6540 Инструменты и мелкое оборудование'),
('sk', '1000 Firemný bankový účet|1050 Hotovosť|1060 Peniaze z kariet a pokladnice na ceste|1100 Pohľadávky voči odberateľom
1150 Pohľadávky voči vlastným firmám|1170 Pôžičky zamestnancom|1200 Zásoby|1300 Náklady budúcich období|1500 Vybavenie|1510 Oprávky
2000 Záväzky voči dodávateľom|2100 Daň na výstupe|2110 Daň na vstupe|2200 Záväzky zo miezd|2210 Daň zo miezd|2220 Záväzky z dôchodkov
2300 Daň z príjmov na úhradu|2400 Výnosy budúcich období|2500 Úvery|3000 Základné imanie|3200 Nerozdelený zisk|4000 Tržby
4500 Ostatné výnosy|4600 Prijaté úroky|5000 Obstarávacia cena predaného tovaru|5100 Obstarávacia cena, doprava|6000 Mzdy|6010 Dôchodky
6100 Nájomné|6110 Elektrina a voda|6200 Kancelárske výdavky|6210 Softvér|6220 Telefón a internet|6300 Marketing|6400 Cestovné|6500 Poistenie
6600 Účtovné a právne služby|6700 Bankové poplatky|6710 Zaplatené úroky|6720 Kurzové rozdiely|6800 Odpisy|6900 Daň z príjmov
6980 Pokladničné rozdiely|6990 Zaokrúhlenie
2770 Záväzky z odvodov zamestnávateľa|5400 Odvody zamestnávateľa|6540 Náradie a drobné vybavenie'),
('sl', '1000 Poslovni bančni račun|1050 Gotovina|1060 Denar s kartic in iz blagajne na poti|1100 Terjatve do kupcev
1150 Terjatve do lastnih podjetij|1170 Posojila zaposlenim|1200 Zaloge|1300 Odloženi stroški|1500 Oprema|1510 Popravek vrednosti
2000 Obveznosti do dobaviteljev|2100 Obračunani davek|2110 Vstopni davek|2200 Obveznosti za plače|2210 Davek od plač
2220 Obveznosti za pokojnine|2300 Obveznost za davek od dobička|2400 Odloženi prihodki|2500 Posojila|3000 Osnovni kapital
3200 Zadržani dobiček|4000 Prodaja|4500 Drugi prihodki|4600 Prejete obresti|5000 Nabavna vrednost prodanega blaga
5100 Nabavna vrednost, prevoz|6000 Plače|6010 Pokojnine|6100 Najemnina|6110 Elektrika in voda|6200 Pisarniški stroški|6210 Programska oprema
6220 Telefon in internet|6300 Trženje|6400 Potovanja|6500 Zavarovanja|6600 Računovodske in pravne storitve|6700 Bančni stroški
6710 Plačane obresti|6720 Tečajne razlike|6800 Amortizacija|6900 Davek od dobička|6980 Blagajniške razlike|6990 Zaokroževanje
2770 Obveznosti za prispevke delodajalca|5400 Prispevki delodajalca|6540 Orodje in drobna oprema'),
('sr', '1000 Пословни рачун у банци|1050 Готовина|1060 Новац са картица и из касе на путу|1100 Потраживања од купаца
1150 Потраживања од сопствених фирми|1170 Зајмови запосленима|1200 Залихе|1300 Унапред плаћени трошкови|1500 Опрема|1510 Исправка вредности
2000 Обавезе према добављачима|2100 Излазни порез|2110 Улазни порез|2200 Обавезе за зараде|2210 Порез на зараде|2220 Обавезе за пензије
2300 Обавеза за порез на добит|2400 Одложени приходи|2500 Кредити|3000 Основни капитал|3200 Нераспоређена добит|4000 Продаја
4500 Остали приходи|4600 Примљене камате|5000 Набавна вредност продате робе|5100 Набавна вредност, превоз|6000 Зараде|6010 Пензије
6100 Закупнина|6110 Струја и вода|6200 Канцеларијски трошкови|6210 Софтвер|6220 Телефон и интернет|6300 Маркетинг|6400 Путовања
6500 Осигурање|6600 Рачуноводствене и правне услуге|6700 Банкарске провизије|6710 Плаћене камате|6720 Курсне разлике|6800 Амортизација
6900 Порез на добит|6980 Разлике у каси|6990 Заокруживање
2770 Обавезе за доприносе послодавца|5400 Доприноси послодавца|6540 Алат и ситна опрема'),
('sv', '1000 Företagskonto|1050 Kassa|1060 Kort- och kassapengar på väg|1100 Kundfordringar|1150 Fordringar på egna bolag|1170 Lån till anställda
1200 Varulager|1300 Förutbetalda kostnader|1500 Inventarier|1510 Ackumulerade avskrivningar|2000 Leverantörsskulder|2100 Utgående moms
2110 Ingående moms|2200 Löneskulder|2210 Personalskatt|2220 Pensionsskulder|2300 Skatteskuld|2400 Förutbetalda intäkter|2500 Lån
3000 Aktiekapital|3200 Balanserat resultat|4000 Försäljning|4500 Övriga intäkter|4600 Ränteintäkter|5000 Kostnad för sålda varor
5100 Kostnad för sålda varor, frakt|6000 Löner|6010 Pension|6100 Hyra|6110 El och vatten|6200 Kontorskostnader|6210 Programvara
6220 Telefon och internet|6300 Marknadsföring|6400 Resor|6500 Försäkringar|6600 Redovisning och juridik|6700 Bankavgifter
6710 Räntekostnader|6720 Valutakursdifferenser|6800 Avskrivningar|6900 Inkomstskatt|6980 Kassadifferenser|6990 Avrundning
2770 Skuld för arbetsgivaravgifter|5400 Arbetsgivaravgifter|6540 Verktyg och förbrukningsinventarier'),
('tr', '1000 İşletme banka hesabı|1050 Nakit|1060 Yoldaki kart ve kasa parası|1100 Ticari alacaklar|1150 Kendi şirketlerinden alacaklar
1170 Personele verilen borçlar|1200 Stoklar|1300 Peşin ödenmiş giderler|1500 Demirbaşlar|1510 Birikmiş amortisman|2000 Ticari borçlar
2100 Hesaplanan vergi|2110 İndirilecek vergi|2200 Ödenecek ücretler|2210 Ücret vergisi|2220 Ödenecek emeklilik primleri
2300 Ödenecek gelir vergisi|2400 Ertelenmiş gelirler|2500 Krediler|3000 Ödenmiş sermaye|3200 Geçmiş yıl kârları|4000 Satışlar
4500 Diğer gelirler|4600 Faiz gelirleri|5000 Satılan malların maliyeti|5100 Nakliye maliyeti|6000 Ücretler ve maaşlar|6010 Emeklilik
6100 Kira|6110 Elektrik ve su|6200 Ofis giderleri|6210 Yazılım|6220 Telefon ve internet|6300 Pazarlama|6400 Seyahat|6500 Sigorta
6600 Muhasebe ve hukuk ücretleri|6700 Banka masrafları|6710 Faiz giderleri|6720 Kur farkları|6800 Amortisman|6900 Gelir vergisi
6980 Kasa farkları|6990 Yuvarlama
2770 Ödenecek işveren primleri|5400 İşveren primleri|6540 El aletleri ve küçük ekipman'),
('zh', '1000 企业银行账户|1050 库存现金|1060 在途刷卡和收银款|1100 应收账款|1150 应收自有公司款|1170 员工借款|1200 库存商品|1300 预付费用|1500 设备|1510 累计折旧|2000 应付账款|2100 销项税额|2110 进项税额
2200 应付工资|2210 应交工资税|2220 应付养老金|2300 应交所得税|2400 预收账款|2500 借款|3000 实收资本|3200 未分配利润|4000 销售收入|4500 其他收入|4600 利息收入|5000 销售成本|5100 运费成本
6000 工资薪金|6010 养老金|6100 租金|6110 水电费|6200 办公费|6210 软件费|6220 通讯费|6300 营销费|6400 差旅费|6500 保险费|6600 会计和法律费用|6700 银行手续费|6710 利息支出|6720 汇兑差额
6800 折旧费|6900 所得税|6980 现金长短款|6990 尾差调整
2770 应付雇主缴费|5400 雇主缴费|6540 工具和小型设备'),
('bn', '1000 ব্যবসার ব্যাংক হিসাব|1050 নগদ|1060 পথে থাকা কার্ড ও ক্যাশবাক্সের টাকা|1100 গ্রাহকদের কাছে পাওনা|1150 নিজস্ব কোম্পানির কাছে পাওনা
1170 কর্মীদের ঋণ|1200 মজুত পণ্য|1300 অগ্রিম খরচ|1500 সরঞ্জাম|1510 পুঞ্জীভূত অবচয়|2000 সরবরাহকারীদের দেনা|2100 আদায় করা কর|2110 পরিশোধিত কর
2200 বকেয়া বেতন|2210 বেতন কর|2220 বকেয়া পেনশন|2300 বকেয়া আয়কর|2400 অগ্রিম আয়|2500 ঋণ|3000 শেয়ার মূলধন|3200 সংরক্ষিত মুনাফা
4000 বিক্রয়|4500 অন্যান্য আয়|4600 প্রাপ্ত সুদ|5000 বিক্রীত পণ্যের ব্যয়মূল্য|5100 পরিবহনের ব্যয়মূল্য|6000 বেতন ও মজুরি|6010 পেনশন
6100 ভাড়া|6110 বিদ্যুৎ ও পানি|6200 অফিস খরচ|6210 সফটওয়্যার|6220 ফোন ও ইন্টারনেট|6300 মার্কেটিং|6400 ভ্রমণ|6500 বিমা|6600 হিসাব ও আইনি ফি
6700 ব্যাংক ফি|6710 পরিশোধিত সুদ|6720 বিনিময় পার্থক্য|6800 অবচয়|6900 আয়কর|6980 নগদের গরমিল|6990 পূর্ণায়ন
2770 প্রদেয় নিয়োগকর্তার কর|5400 নিয়োগকর্তার কর|6540 হাতিয়ার ও ছোট সরঞ্জাম'),
('ms', '1000 Akaun bank perniagaan|1050 Tunai|1060 Wang kad dan juruwang dalam perjalanan|1100 Akaun belum terima|1150 Hutang syarikat sendiri
1170 Pinjaman kepada pekerja|1200 Stok|1300 Perbelanjaan prabayar|1500 Peralatan|1510 Susut nilai terkumpul|2000 Akaun belum bayar
2100 Cukai dikutip|2110 Cukai dibayar|2200 Gaji belum bayar|2210 Cukai gaji|2220 Pencen belum bayar|2300 Cukai pendapatan belum bayar
2400 Hasil tertunda|2500 Pinjaman|3000 Modal saham|3200 Untung tertahan|4000 Jualan|4500 Pendapatan lain|4600 Faedah diterima
5000 Kos barang dijual|5100 Kos barang, pengangkutan|6000 Upah dan gaji|6010 Pencen|6100 Sewa|6110 Elektrik dan air|6200 Belanja pejabat
6210 Perisian|6220 Telefon dan internet|6300 Pemasaran|6400 Perjalanan|6500 Insurans|6600 Yuran perakaunan dan guaman|6700 Caj bank
6710 Faedah dibayar|6720 Perbezaan pertukaran|6800 Susut nilai|6900 Cukai pendapatan|6980 Perbezaan tunai|6990 Pembundaran
2770 Caruman majikan perlu dibayar|5400 Caruman majikan|6540 Alat dan peralatan kecil'),
('th', '1000 บัญชีธนาคารของกิจการ|1050 เงินสด|1060 เงินบัตรและเงินเก๊ะระหว่างทาง|1100 ลูกหนี้การค้า|1150 เงินค้างรับจากบริษัทในเครือ
1170 เงินให้พนักงานกู้|1200 สินค้าคงเหลือ|1300 ค่าใช้จ่ายจ่ายล่วงหน้า|1500 อุปกรณ์|1510 ค่าเสื่อมราคาสะสม|2000 เจ้าหนี้การค้า|2100 ภาษีขาย
2110 ภาษีซื้อ|2200 เงินเดือนค้างจ่าย|2210 ภาษีเงินเดือน|2220 เงินบำนาญค้างจ่าย|2300 ภาษีเงินได้ค้างจ่าย|2400 รายได้รับล่วงหน้า|2500 เงินกู้
3000 ทุนเรือนหุ้น|3200 กำไรสะสม|4000 ยอดขาย|4500 รายได้อื่น|4600 ดอกเบี้ยรับ|5000 ต้นทุนขาย|5100 ต้นทุนค่าขนส่ง|6000 เงินเดือนและค่าจ้าง
6010 เงินบำนาญ|6100 ค่าเช่า|6110 ค่าไฟและค่าน้ำ|6200 ค่าใช้จ่ายสำนักงาน|6210 ซอฟต์แวร์|6220 โทรศัพท์และอินเทอร์เน็ต|6300 การตลาด
6400 ค่าเดินทาง|6500 ประกันภัย|6600 ค่าบัญชีและกฎหมาย|6700 ค่าธรรมเนียมธนาคาร|6710 ดอกเบี้ยจ่าย|6720 ผลต่างอัตราแลกเปลี่ยน
6800 ค่าเสื่อมราคา|6900 ภาษีเงินได้|6980 เงินสดขาดเกิน|6990 การปัดเศษ
2770 เงินสมทบนายจ้างค้างจ่าย|5400 เงินสมทบนายจ้าง|6540 เครื่องมือและอุปกรณ์ขนาดเล็ก'),
('vi', '1000 Tài khoản ngân hàng doanh nghiệp|1050 Tiền mặt|1060 Tiền thẻ và tiền quầy đang chuyển|1100 Phải thu khách hàng
1150 Phải thu công ty của mình|1170 Cho nhân viên vay|1200 Hàng tồn kho|1300 Chi phí trả trước|1500 Thiết bị|1510 Hao mòn lũy kế
2000 Phải trả nhà cung cấp|2100 Thuế đầu ra|2110 Thuế đầu vào|2200 Phải trả lương|2210 Thuế tiền lương|2220 Phải trả lương hưu
2300 Thuế thu nhập phải nộp|2400 Doanh thu chưa thực hiện|2500 Khoản vay|3000 Vốn cổ phần|3200 Lợi nhuận chưa phân phối|4000 Doanh thu
4500 Thu nhập khác|4600 Lãi nhận được|5000 Giá vốn hàng bán|5100 Giá vốn, vận chuyển|6000 Tiền lương|6010 Lương hưu|6100 Tiền thuê
6110 Điện và nước|6200 Chi phí văn phòng|6210 Phần mềm|6220 Điện thoại và internet|6300 Tiếp thị|6400 Đi lại|6500 Bảo hiểm
6600 Phí kế toán và pháp lý|6700 Phí ngân hàng|6710 Lãi đã trả|6720 Chênh lệch tỷ giá|6800 Khấu hao|6900 Thuế thu nhập
6980 Chênh lệch tiền mặt|6990 Làm tròn
2770 Phải nộp phần đóng góp của người sử dụng lao động|5400 Phần đóng góp của người sử dụng lao động
6540 Dụng cụ và thiết bị nhỏ')) words (language, names) cross join regexp_split_to_table(names, '[|\n]') entry
  where language = case when locale ~* '^pt-br' then 'pt-BR' when locale ~* '^es-mx' then 'es-MX' else lower(split_part(locale, '-', 1)) end
$$;
