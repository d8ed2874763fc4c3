/** A choice shown as a picture. */
export interface Tile {
  /**
   * A dictionary key, not the answer itself. Because the translated text is what gets stored, the
   * same choice made in two languages can leave two different texts, and rewording a translation
   * separates new answers from earlier ones. Two labels of one question must not translate alike,
   * or their answers could no longer be told apart.
   */
  label: string
  /**
   * Path of the picture. The OTHER choice of `servicesTypes` has none, so a tile has to work with
   * its label alone. The lists are cast to `Tile[]` so that this field can be read on every entry,
   * with or without a picture.
   */
  img?: string
}

/** The questions to a new workshop. Answers are stored as the translated text. */
export const KYC_OPTIONS = {
  position: [
    'CUSTOMER_EDIT.OWNER',
    'KYC.WORKSHOP_MANAGER',
    'KYC.ADMINISTRATIVE_ASSISTANT_2',
    'Common.TECHNICIAN',
    'Common.OTHER_M',
  ],
  employeesQuantity: [
    'KYC.JUST_ME',
    'KYC.FROM_TO',
    'KYC.TO',
    'KYC.TO_2',
    'KYC.OR_MORE',
    'KYC.STILL_DONT_HAVE_EMPLOYEES',
  ],
  hasAssistant: ['Common.YES', 'Common.NO'],
  weeklyServices: ['1 - 5', '6 - 15', '16 - 30', 'KYC.OR_MORE_2'],
  servicesTypes: [
    { label: 'KYC.SERVICES_TYPES_LIST.REPAIR', img: 'assets/images/kyc/serv-repair-maintenance.png' },
    { label: 'KYC.SERVICES_TYPES_LIST.DETAIL', img: 'assets/images/kyc/serv-detail-wrap-film.png' },
    { label: 'KYC.SERVICES_TYPES_LIST.RESTORE', img: 'assets/images/kyc/serv-restoration-custom-builds.png' },
    { label: 'KYC.SERVICES_TYPES_LIST.OTHER' },
  ] as Tile[],
  vehiclesTypes: [
    { label: 'KYC.VEHICLES_TYPES_LIST.CARS', img: 'assets/images/kyc/veh-cars.png' },
    { label: 'KYC.VEHICLES_TYPES_LIST.HEAVY', img: 'assets/images/kyc/veh-semi-heavy-duty.png' },
    { label: 'KYC.VEHICLES_TYPES_LIST.TRAILERS', img: 'assets/images/kyc/veh-trailers.png' },
    { label: 'KYC.VEHICLES_TYPES_LIST.RV', img: 'assets/images/kyc/veh-rvs.png' },
    { label: 'KYC.VEHICLES_TYPES_LIST.MOTORCYCLES', img: 'assets/images/kyc/veh-motorcycles.png' },
    { label: 'KYC.VEHICLES_TYPES_LIST.BYCICLES', img: 'assets/images/kyc/veh-bycicles.png' },
    { label: 'KYC.VEHICLES_TYPES_LIST.BOATS', img: 'assets/images/kyc/veh-boats.png' },
  ] as Tile[],
}

/** How a prospect heard of the service. */
export const HOW_DO_WE_KNOW = [
  { value: 'FaceBook', name: 'FaceBook' },
  { value: 'Busqué en Google', name: 'Busqué en Google' },
  { value: 'Recomendación', name: 'Recomendación' },
  { value: 'Ustedes me hablaron', name: 'Ustedes me hablaron' },
]
