/** The partner edition's inspection before delivery, by field, in the order of its printed sheet. */
export const qualityPoints = {
  desgaste_frenos: 'Revisar desgaste de frenos',
  sistema_escape: 'Revisar fugas en sistema de escape',
  trans_dif_fugas: 'Revisar transmisión y diferencial por fugas',
  aceite_motor: 'Revisar fugas de aceite de motor',
  flecha_cardan: 'Revisar crucetas de flecha cardan',
  respiradero_diferencial: 'Revisar respiradero de diferencial',
  terminales_direccion: 'Revisar terminales de dirección',
  fugas_ejes: 'Revisar fugas en ejes',
  anticongelante: 'Revisar nivel de anticongelante',
  limpiaparabrisas: 'Revisar líquido lavaparabrisas',
  bandas_motor: 'Revisar bandas de motor',
  liquido_direccion: 'Revisar nivel de líquido de la dirección',
  mangueras_fugas: 'Revisar mangueras condición y fugas',
  postenfriador_abrazaderas: 'Revisar postenfriador y abrazaderas',
  radiador_tolva: 'Revisar radiador, tolva, montaje y fugas',
  baterias_cables: 'Revisar baterías, cables y terminales',
  amortiguadores_muelles: 'Revisar amortiguadores y muelles',
  bolsas_aire: 'Revisar bolsas de aire',
  llantas_rines: 'Revisar llantas y rines',
  equipo_aerodinamico: 'Revisar equipo aerodinámico, soportes',
} as const

export const qualityQuestions = {
  recorrido_prueba: 'Recorrido de prueba (si aplica)',
  unidad_limpia: 'Unidad limpia',
  inspeccion_jefe: 'Inspección de calidad hecha por el Jefe de Taller',
} as const
