import { md5 } from 'js-md5';
import { settings } from '~/config/settings';

/** The fields of a request. In a form they are all texts. */
export type FormFields = Record<string, string | number>;

/**
 * Encodes a value for a form. Only characters that would damage the form are replaced, since the platform expects `,`
 * and `:` as they are. Signatures use the original values.
 */
const formText = (value: string | number) =>
  String(value).replace(/[^!-~]+|[%&=+#]/g, (part) => encodeURIComponent(part));

/** Writes "name=value&" for each field. */
const join = (fields: [string, string | number][], write: (value: string | number) => string) =>
  fields.map(([name, value]) => `${name}=${write(value)}&`).join('');

/** Both signatures use the fields sorted by name, by character code. */
const sorted = (fields: FormFields) => Object.entries(fields).sort(([a], [b]) => (a < b ? -1 : 1));

/** The body of a form post, with the fields in their own order. */
export const formBody = (fields: FormFields) => join(Object.entries(fields), formText);

/** The signature of a form post: the MD5 of all values, sorted by name, and the key. */
export const SendWebMd5String = (fields: FormFields) =>
  md5(
    sorted(fields)
      .map(([, value]) => value)
      .join('') + settings.Md5_key,
  );

/** Adds the signature to the fields of a form post. */
export const signed = (fields: FormFields): FormFields => ({ ...fields, sign: SendWebMd5String(fields) });

/** The signature of a service request, which includes the names. */
export const serviceSignature = (fields: FormFields) =>
  md5(`${join(sorted(fields), String)}appkey=${settings.APP_KEY}`);

/** The signed body of a service request, as Base64. */
export const getSignedPostBody = (fields: FormFields) =>
  btoa(`${join(sorted(fields), formText)}sign=${serviceSignature(fields)}`);
