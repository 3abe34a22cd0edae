/*
 * Describes a pharmacy's licences for two purposes, showing them and uploading their pictures.
 * Both tables cover the same picture fields with their own labels and order, so a new licence
 * needs an entry in each to be uploaded and shown.
 */
import type { LicenceNumberField, LicencePictureField, PharmacyLicences } from '@/api/types/pharmacy'

/** The licences that the profile page shows. */
const PUBLISHED: [name: string, LicenceNumberField, LicencePictureField][] = [
  ['营业执照信息', 'uscc', 'uscc_image'],
  ['药品经营许可证', 'dpl_code', 'dpl_image'],
  ['食品经营许可证', 'fbl_code', 'fbl_image'],
  ['医疗机构执业许可证', 'mppl_code', 'mppl_image'],
  ['1类器械经营备案信息', 'class_1_license', 'class_1_license_image'],
  ['2类器械经营备案信息', 'class_2_license', 'class_2_license_image'],
  ['3类器械经营备案信息', 'class_3_license', 'class_3_license_image'],
  ['药师资质1编号信息', 'pharmacist_1', 'pharmacist_1_image'],
  ['药师资质2编号信息', 'pharmacist_2', 'pharmacist_2_image'],
]

/** The licences that the upload page asks for. */
export const LICENCE_SLOTS: { label: string; key: LicencePictureField }[] = [
  { label: '1类器械生产备案', key: 'class_1_license_image' },
  { label: '2类器械生产备案', key: 'class_2_license_image' },
  { label: '3类器械生产备案', key: 'class_3_license_image' },
  { label: '药品经营许可证编号', key: 'dpl_image' },
  { label: '食品经营许可证', key: 'fbl_image' },
  { label: '医疗机构执业许可证', key: 'mppl_image' },
  { label: '执业药师就业证编号1', key: 'pharmacist_1_image' },
  { label: '执业药师就业证编号2', key: 'pharmacist_2_image' },
  { label: '营业执照图片', key: 'uscc_image' },
]

/** The published licences that have a picture. */
export const publishedLicences = (pharmacy: PharmacyLicences) =>
  PUBLISHED.flatMap(([name, numberField, pictureField]) => {
    // The picture decides: a number without a picture is not listed, whereas a picture without a
    // number is.
    const picture = pharmacy[pictureField]
    return picture ? [{ name, title: `经营者自主上传并公示${name}如下:`, number: pharmacy[numberField], picture }] : []
  })

/**
 * Class 2 goes before class 3, and class 1 comes last. Empty texts are skipped: with class 1 "A",
 * class 2 empty and class 3 "C" the result is "C".
 */
export const deviceLicenceNumber = ({ class_1_license, class_2_license, class_3_license }: PharmacyLicences) =>
  class_2_license || class_3_license || class_1_license
